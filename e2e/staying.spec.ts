/*
 * Checks that slow navigation doesn't pull users away from what they are writing. A table of ways
 * says how each begins and which request it depends on; one loop turns it into tests, with a mouse
 * and with a finger. Such a test holds back the answer, returns to the composer, types half a
 * message, lets the answer through, and types the rest without clicking again. Two further tests
 * cover a poll whose dialog outlives a change of channel, and a logout while a question and a file
 * picker are open.
 */
import type { Page, Request } from "@playwright/test";
import {
  button,
  composer,
  type DemoServer,
  expect,
  goBack,
  openChannel,
  openDrawer,
  openSettings,
  PASSWORD,
  post,
  row,
  signIn,
  test,
  title,
} from "./fixtures";

/** A way to another place that takes a while. */
interface Way {
  /** What the user begins, and then doesn't wait for. */
  begin(page: Page, server: DemoServer): Promise<void>;
  /** The answer that comes late. */
  answer: RegExp;
  /**
   * POST where it is left out. The method counts as well as the address, since the same address
   * can be asked for in other ways.
   */
  method?: "GET" | "POST" | "DELETE";
  /** Where the user writes meanwhile. */
  here?: string;
  /**
   * Where the sign-in leads, by default the Harbour Log of Tidewatch. It has to fit the title in
   * "here", which is checked both before and after the wait.
   */
  address?: string;
  who?: string;
  /** To where one can write, for ways from which the back key alone doesn't lead there. */
  returnTo?(page: Page): Promise<void>;
}

/**
 * The end of the pattern matters: a request for a single member, with more after "members", is not
 * held back.
 */
const JOINED = /\/channels\/\w{26}\/members$/;
const CHANNELS_OF_TEAM = /\/users\/me\/teams\/\w+\/channels$/;

/** From here on nothing is known of the other team. */
const BOAT_SHED = { address: "/", here: "Boat Shed" };

/**
 * Returns the function that begins a way. The message holds both links, so the two ways that use
 * it differ just in the link that the pattern picks.
 */
const follow = (name: RegExp) => async (page: Page, server: DemoServer) => {
  const links = `~data-questions or ${server.url}/tidewatch/channels/design`;
  await server.controls.postAs("tomasokafor", "harbour-log", `Ask in ${links}`);
  await post(page, "Ask in").getByRole("link", { name }).click();
};

async function open(page: Page, name: string): Promise<void> {
  await openDrawer(page);
  await button(page, name).first().click();
}

/**
 * The pattern is tied to the start of the row's name, so that whatever follows the team's name in
 * the row doesn't matter.
 */
async function goToTeam(page: Page, name: string): Promise<void> {
  await openDrawer(page);
  await row(page, /^Accounts/).click();
  await row(page, new RegExp(`^${name}`)).click();
}

async function startWith(page: Page, ...people: string[]): Promise<void> {
  await open(page, "New Conversation");
  for (const name of people) {
    await page.getByRole("checkbox", { name }).click();
  }
  await button(page, "Start").click();
}

const ways: Record<string, Way> = {
  "a link to a channel": { begin: follow(/design/), answer: /\/channels\/name\/design/, method: "GET" },
  "the name of a channel to join": { begin: follow(/Data Questions/), answer: JOINED },
  "a channel from the list of others": {
    begin: async (page) => {
      await open(page, "More Channels");
      await button(page, /Data Questions/).click();
    },
    answer: JOINED,
  },
  "the channel of a post": {
    begin: async (page, { controls, url }) => {
      // What isn't known yet is joined before the post shows.
      await open(page, "More Channels");
      // Waiting for an entry makes sure that the list has arrived before it is closed again.
      await expect(button(page, /Data Questions/)).toBeVisible();
      await button(page, "Close").click();
      await goBack(page);
      // The post is made after the list was seen, and its id serves twice: in the permalink, and
      // as the text by which the link is found.
      const { id } = await controls.postAs("ravikelkar", "data-questions", "How many boats?");
      await controls.postAs("tomasokafor", "harbour-log", `See ${url}/tidewatch/pl/${id}`);
      await post(page, "See").getByRole("link", { name: id }).click();
      await button(page, "Jump to recent messages").click();
    },
    answer: JOINED,
  },
  "a new channel": {
    begin: async (page) => {
      await open(page, "New Private Channel");
      await page.getByRole("textbox", { name: "Name", exact: true }).fill("Night watch");
      await button(page, "Create").click();
    },
    answer: /\/api\/v4\/channels$/,
  },
  "a conversation": { begin: (page) => startWith(page, "Otto Wexler"), answer: /\/channels\/direct$/ },
  "a group": {
    begin: (page) => startWith(page, "Otto Wexler", "Ravi Kelkar"),
    answer: /\/channels\/group$/,
  },
  "a conversation from a profile": {
    begin: async (page, { controls }) => {
      await controls.postAs("ottowexler", "harbour-log", "Who has the key?");
      await post(page, "Who has the key?").getByRole("button", { name: "Otto Wexler" }).first().click();
      await button(page, "Send Message").click();
    },
    answer: /\/channels\/direct$/,
  },
  "a conversation with somebody who was searched for": {
    begin: async (page) => {
      await openDrawer(page);
      await page.getByRole("textbox", { name: "Jump to..." }).fill("otto");
      await row(page, "Otto Wexler").click();
    },
    answer: /\/channels\/direct$/,
    returnTo: (page) => openChannel(page, "Harbour Log"),
  },
  "another team": {
    ...BOAT_SHED,
    // Starts in the other team, at "/", so that going to Tidewatch has to ask for its channels.
    // The way back is a change of team too, not a step in the history.
    begin: (page) => goToTeam(page, "Tidewatch"),
    answer: CHANNELS_OF_TEAM,
    method: "GET",
    returnTo: (page) => goToTeam(page, "Boathouse"),
  },
  "a team to join": {
    who: "ravikelkar",
    begin: async (page) => {
      await openSettings(page);
      await button(page, "Open teams you can join").click();
      await button(page, /Boathouse/).click();
    },
    answer: /\/teams\/\w{26}\/members$/,
  },
  "a link that the system hands over": {
    // The function runs in the page, where "origin" is the page's own; openLink is there because
    // takeLinks ran before the app's scripts.
    begin: (page) => page.evaluate(() => window.openLink(`${origin}/tidewatch/channels/data-questions`)),
    answer: JOINED,
  },
  "a notification": {
    ...BOAT_SHED,
    begin: async (page) => {
      // Fetched from within the page, so that the relative address and the cookies of the session
      // apply. The notification needs both ids.
      const { id: channel_id, team_id } = await page.evaluate(async () =>
        (await fetch("/api/v4/teams/name/tidewatch/channels/name/harbour-log")).json(),
      );
      const [worker] = page.context().serviceWorkers();
      // The function is looked up by name on the worker's global object, which the types here know
      // nothing of. A rejection is swallowed, so that it doesn't fail the test by itself; what
      // counts is the request that is awaited afterwards.
      await worker?.evaluate(
        (notification) => Reflect.get(self, "openNotification")(notification).catch(() => undefined),
        { data: { channel_id, team_id }, message: "High water" },
      );
    },
    answer: CHANNELS_OF_TEAM,
    method: "GET",
  },
  "what follows a channel that is archived": {
    begin: async (page) => {
      await openChannel(page, "Design");
      await button(page, "Design").click();
      await button(page, "Archive Channel").click();
      await button(page, "Yes").click();
    },
    answer: /\/channels\/\w{26}$/,
    method: "DELETE",
    // The channel where this way began is being archived, so going back isn't enough, and Harbour
    // Log is opened by name.
    async returnTo(page) {
      await goBack(page);
      await openChannel(page, "Harbour Log");
    },
  },
  "a document": {
    address: "/tidewatch/channels/releases",
    here: "Releases",
    begin: (page) => button(page, /^tide_table/).click(),
    answer: /\/files\/\w{26}$/,
    method: "GET",
  },
};

declare global {
  interface Window {
    /** As the system does for an installed app. */
    openLink(targetURL: string): void;
  }
}

/**
 * Handed to the page as an init script, which means that it is carried over as source text: it
 * can't use anything from this module, just what the browser offers.
 */
function takeLinks() {
  const setConsumer = (consumer: (launch: { targetURL: string }) => void) => {
    window.openLink = (targetURL) => consumer({ targetURL });
    // The launch itself comes first.
    window.openLink(location.href);
  };
  // Defined rather than assigned, because an assignment can't replace a property that the browser
  // offers as read-only.
  Object.defineProperty(window, "launchQueue", { value: { setConsumer } });
}

/** Back to where one can write. A press more would lead out of the app, and end what is under way. */
async function closeScreens(page: Page): Promise<void> {
  // The place is read anew after each step back. From place 3, two steps lead to place 1, where
  // the loop ends.
  while (await page.evaluate(() => history.state.place > 1)) {
    await goBack(page);
  }
  const drawer = page.getByRole("navigation");
  // isVisible answers at once and doesn't wait. Without this line a drawer that is still on its
  // way would be taken for absent, and the step back would be left out.
  await expect(drawer.or(composer(page))).toBeVisible();
  if (await drawer.isVisible()) {
    await goBack(page);
  }
}

for (const [hand, hasTouch] of [
  ["a mouse", false],
  ["a finger", true],
] as const) {
  test.describe(`with ${hand}`, () => {
    test.use({ hasTouch });
    for (const [name, way] of Object.entries(ways)) {
      test(`whoever goes on writing while ${name} opens stays where they are`, async ({ page, server }) => {
        const { begin, answer, method = "POST", here = "Harbour Log", who, returnTo = closeScreens } = way;
        // Has to come before the sign-in, as an init script takes effect with the next page that
        // loads.
        await page.addInitScript(takeLinks);
        await signIn(page, who, way.address ?? "/tidewatch/channels/harbour-log");
        await expect(title(page, here)).toBeVisible();

        let release = () => {};
        // The promise runs its function at once, so "release" is the real one before anything can
        // call it.
        const isReleased = new Promise<void>((resolve) => {
          release = resolve;
        });
        const isMeant = (request: Request) => answer.test(request.url()) && request.method() === method;
        // Listening begins before the way does, so that a request sent during "begin" isn't
        // missed.
        const asked = page.waitForRequest(isMeant);
        // The server gets the request and acts on it straight away; what is held back is the
        // answer on its way to the page. Other requests that fit the address but not the method
        // fall through to whatever would handle them otherwise.
        await page.route(answer, async (route) => {
          if (!isMeant(route.request())) {
            return route.fallback();
          }
          const response = await route.fetch();
          await isReleased;
          await route.fulfill({ response });
        });
        await begin(page, server);
        const request = await asked;
        await returnTo(page);
        await composer(page).click();
        await page.keyboard.type("One ");
        release();
        // Waits until the body of the late answer has arrived, so that the pause below starts from
        // there and not from the release.
        await (await request.response())?.finished();
        // As long as the slowest of these ways takes from there.
        await page.waitForTimeout(2500);
        // Typed without another click. Had the late answer moved the focus or changed the place,
        // "two" would land elsewhere and the message wouldn't read "One two".
        await page.keyboard.type("two");
        await expect(title(page, here)).toBeVisible();
        await (hasTouch ? button(page, "Send").tap() : page.keyboard.press("Enter"));
        await expect(post(page, "One two")).toBeVisible();
        const readSent = async () =>
          (await server.controls.requests({ method: "POST", path: "/posts" })).map(({ body }) => body);
        // An array is matched with its length, so a second post or one sent in two halves fails
        // here. Polling allows for the request being recorded a little later than the post shows.
        await expect.poll(readSent).toMatchObject([{ message: "One two" }]);
      });
    }
  });
}

test("a poll is published where it was asked for, whatever is open by then", async ({ page }) => {
  await page.addInitScript(takeLinks);
  await signIn(page, undefined, "/boathouse/channels/provisions");
  await composer(page).fill("/poll Tea or rum?");
  await button(page, "Send").click();
  await page.getByRole("textbox", { name: "Answers" }).fill("Tea\nRum");
  // What has been written in the dialog keeps it open.
  await page.evaluate(() => window.openLink(`${origin}/boathouse/channels/restoration`));
  // While the dialog is open, what lies behind it is hidden from queries by role, hence
  // includeHidden. The heading proves that the channel has changed before the poll is asked.
  const behind = page.getByRole("heading", { name: "Restoration", exact: true, includeHidden: true });
  await expect(behind).toBeAttached();
  await button(page, "Ask").click();
  // Asking must not lead back to Provisions: the open channel stays, and the poll is then looked
  // for where it was begun.
  await expect(title(page, "Restoration")).toBeVisible();
  await openChannel(page, "Provisions");
  await expect(post(page, "Tea or rum?")).toBeVisible();
});

test("a logout ends questions and pickers, and what they would do", async ({ page, context, server }) => {
  await signIn(page, undefined, "/boathouse/channels/provisions");
  await button(page, "Attach a file").click();
  // The chooser is kept unanswered through the logout and used again by the next user, further
  // down.
  const choosing = page.waitForEvent("filechooser");
  await page.getByRole("menuitem", { name: "Browse Files" }).click();
  const chooser = await choosing;
  await button(page, "Provisions").click();
  await button(page, "Leave Channel").click();
  const question = page.getByRole("alertdialog");
  await expect(question).toBeVisible();

  // A second page of the same context shares its cookies and storage, so a logout there has to
  // reach the first page without anything being done in it.
  const other = await context.newPage();
  await other.goto("/");
  await button(other, /^Settings/).click();
  await button(other, "Logout").click();
  await expect(page.getByRole("textbox", { name: "Password" })).toBeVisible();
  await expect(question).toBeHidden();
  await other.close();
  // The page stays the same one, as the picker belongs to it.
  await page.getByRole("textbox", { name: /Username/ }).fill("tomasokafor");
  await page.getByRole("textbox", { name: "Password" }).fill(PASSWORD);
  await button(page, "Sign in").click();
  await openChannel(page, "Provisions");
  await chooser.setFiles({ name: "secret.txt", mimeType: "text/plain", buffer: Buffer.from("Mara's") });
  // Something that must not happen can't be waited for, so the test gives an upload a second in
  // which to show itself. After that, neither the attachment nor a request for files may be there.
  await page.waitForTimeout(1000);
  await expect(button(page, /secret/)).toBeHidden();
  expect(await server.controls.requests({ method: "POST", path: "/files" })).toEqual([]);
});
