import type { Page } from "@playwright/test";
import { test as base, button, composer, expect, openDrawer, post, signIn, title } from "./fixtures";

/** A way to another place that takes a while. */
interface Way {
  /** What the user begins, and then doesn't wait for. */
  begin(page: Page): Promise<void>;
  /** The answer that comes late. */
  answer: RegExp;
  method?: "GET" | "POST" | "DELETE";
}

const test = base.extend<{ here: string }>({
  here: async ({ page, server }, use) => {
    const links = `~data-questions or ${server.url}/tidewatch/channels/design`;
    await server.controls.postAs("tomasokafor", "harbour-log", `Ask in ${links}`);
    await signIn(page, "maralindqvist", "/tidewatch/channels/harbour-log");
    await use("Harbour Log");
  },
});

const follow = (name: RegExp) => (page: Page) => post(page, "Ask in").getByRole("link", { name }).click();

const open = (page: Page, name: string) => openDrawer(page).then(() => button(page, name).first().click());

const ways: Record<string, Way> = {
  "a link to a channel": { begin: follow(/design/), answer: /\/channels\/name\/design/, method: "GET" },
  "the name of a channel to join": {
    begin: follow(/Data Questions/),
    answer: /\/channels\/\w{26}\/members$/,
  },
  "a channel from the list of others": {
    begin: async (page) => {
      await open(page, "More Channels");
      await button(page, /Data Questions/).click();
    },
    answer: /\/channels\/\w{26}\/members$/,
  },
  "a new channel": {
    begin: async (page) => {
      await open(page, "New Private Channel");
      await page.getByRole("textbox", { name: "Name", exact: true }).fill("Night watch");
      await button(page, "Create").click();
    },
    answer: /\/api\/v4\/channels$/,
  },
  "a conversation": {
    begin: async (page) => {
      await open(page, "New Conversation");
      await page.getByRole("textbox", { name: "Search" }).fill("otto");
      await page.getByRole("checkbox", { name: /Otto/ }).or(button(page, /Otto/)).first().click();
      await button(page, "Start").click();
    },
    answer: /\/channels\/direct$/,
  },
};

/** As often as it takes until one can write. */
async function goBackToWriting(page: Page) {
  const canWrite = () =>
    composer(page)
      .click({ timeout: 1000 })
      .then(
        () => true,
        () => false,
      );
  while (!(await canWrite())) {
    await page.goBack();
  }
}

for (const [hand, hasTouch] of [
  ["a mouse", false],
  ["a finger", true],
] as const) {
  test.describe(`with ${hand}`, () => {
    test.use({ hasTouch });
    for (const [name, { begin, answer, method = "POST" }] of Object.entries(ways)) {
      test(`whoever goes on writing while ${name} opens stays where they are`, async ({
        page,
        server,
        here,
      }) => {
        let release = () => {};
        const isReleased = new Promise<void>((resolve) => {
          release = resolve;
        });
        const asked = page.waitForRequest(
          (request) => answer.test(request.url()) && request.method() === method,
        );
        await page.route(answer, async (route) => {
          if (route.request().method() !== method) {
            return route.fallback();
          }
          const response = await route.fetch();
          await isReleased;
          await route.fulfill({ response });
        });
        await begin(page);
        const request = await asked;
        await goBackToWriting(page);
        await page.keyboard.type("One ");
        release();
        await request.response();
        // As long as a switch takes.
        await page.waitForTimeout(1000);
        await page.keyboard.type("two");
        await expect(title(page, here)).toBeVisible();
        await (hasTouch ? button(page, "Send").tap() : page.keyboard.press("Enter"));
        await expect(post(page, "One two")).toBeVisible();
        const sent = await server.controls.requests({ method: "POST", path: "/posts" });
        expect(sent.map(({ body }) => body)).toMatchObject([{ message: "One two" }]);
      });
    }
  });
}
