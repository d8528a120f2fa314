import type { Page } from "@playwright/test";
import { expect, signIn, test } from "./fixtures";

const HARBOUR_LOG = "/tidewatch/channels/harbour-log";
const VIEWS = { method: "POST", path: "/channels/members/me/view" } as const;

const title = (page: Page, name: string) => page.getByRole("heading", { name, exact: true });

test("a link in a thread shows the channel, and not the thread above it", async ({ page, server }) => {
  const links = `Ask in ~design or ${server.url}/tidewatch/channels/data-questions`;
  await server.controls.postAs("tomasokafor", "harbour-log", links);
  await signIn(page, "maralindqvist", HARBOUR_LOG);
  for (const [link, name] of [
    ["~Design", "Design"],
    [/data-questions/, "Data Questions"],
  ] as const) {
    await page
      .getByRole("article")
      .filter({ hasText: "Ask in" })
      .click({ position: { x: 200, y: 10 } });
    await expect(title(page, "Harbour Log Thread")).toBeVisible();
    await page.getByRole("link", { name: link }).last().click();
    await expect(title(page, name)).toBeVisible();
    await expect(title(page, "Harbour Log Thread")).toBeHidden();
    await expect(page.getByRole("textbox", { name: `Write to ${name}` })).toBeVisible();
    await page.goto(HARBOUR_LOG);
  }
});

test("a link that starts the app marks no other channel as read", async ({ page, server: { controls } }) => {
  await signIn(page);
  await expect(title(page, "Boat Shed")).toBeVisible();
  const seenBefore = (await controls.requests(VIEWS)).length;
  await page.goto(HARBOUR_LOG);
  await expect(title(page, "Harbour Log")).toBeVisible();
  // The channels of the team come later, and must not lead elsewhere.
  await page.waitForLoadState("networkidle");
  const views = (await controls.requests(VIEWS)).slice(seenBefore);
  expect(new Set(views.map(({ body }) => JSON.stringify(body)))).toHaveProperty("size", 1);
  expect(views[0]?.body).toMatchObject({ prev_channel_id: "" });
});
