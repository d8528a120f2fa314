/*
 * Checks how a message that arrives as a notification reaches the user: as a banner inside the
 * app, through the service worker, as a notification of the system, or in the address that starts
 * the app. The payload fixture signs in and has somebody post in a channel of another team. The
 * notifications fixture builds on it and reaches the service worker over the browser's DevTools
 * protocol or by calling into it. The last two tests use neither and sign in themselves, because
 * their permissions, listeners or scripts have to be in place before the app loads.
 */
import type { Page } from "@playwright/test";
import { TestClient } from "../server/test_client";
import { test as base, composer, expect, findFaults, openDrawer, PASSWORD, row, signIn } from "./fixtures";

type Payload = Record<string, string>;

/**
 * Push goes through the browser's own delivery and so raises a push event in the worker. Open
 * calls the worker's function directly, without a notification having been shown.
 */
interface Notifications {
  /** As the push service hands it to the browser. */
  push(payload: Payload): Promise<void>;
  /** As a press on the system's notification does. */
  open(payload: Payload): Promise<void>;
}

/** Somebody has written in a channel of the user's other team. */
const test = base.extend<{ payload: Payload; notifications: Notifications }>({
  // The user has to be at home in Boat Shed before the post is written, so that Harbour Log is
  // neither on screen nor in the team that is open.
  payload: async ({ page, server }, use) => {
    await signIn(page);
    await expect(composer(page)).toHaveAttribute("placeholder", "Write to Boat Shed");
    const { id, channel_id } = await server.controls.postAs(
      "tomasokafor",
      "harbour-log",
      "@maralindqvist, a ferry at 3:30!",
    );
    // Fetched inside the page, so that the request carries the session of the signed-in user. The
    // post itself doesn't tell the team, which the payload needs.
    const channel = await page.evaluate(
      async (address) => (await fetch(address)).json(),
      `/api/v4/channels/${channel_id}`,
    );
    // The text is made up here and differs from the post: a sender's name stands in front and the
    // mention is gone, so a check on it looks at the payload and not at the post.
    await use({ channel_id, post_id: id, team_id: channel.team_id, message: "Tomas: a ferry at 3:30!" });
  },
  // Asking for the payload makes Playwright prepare that fixture first. A test that names just the
  // notifications therefore also starts signed in, with the post in Harbour Log already written.
  notifications: async ({ page, context, payload, server }, use) => {
    expect(payload.message).toBeTruthy();
    const devtools = await context.newCDPSession(page);
    // The listener is attached before the domain is enabled, as the registrations may be reported
    // right after that. An empty list is passed over, and the promise keeps the first id it gets.
    const found = new Promise<string>((resolve) => {
      devtools.on("ServiceWorker.workerRegistrationUpdated", ({ registrations: [registration] }) => {
        if (registration) {
          resolve(registration.registrationId);
        }
      });
    });
    await devtools.send("ServiceWorker.enable");
    const registrationId = await found;
    await use({
      push: async (data) => {
        // The protocol takes the data as text, hence the inner JSON. Origin and registration id
        // together pick the worker that receives it.
        const message = { origin: server.url, registrationId, data: JSON.stringify(data) };
        await devtools.send("ServiceWorker.deliverPushMessage", message);
      },
      open: async (data) => {
        // With no worker running the call does nothing, and the test fails later, at whatever it
        // expects to follow from the press.
        const [worker] = context.serviceWorkers();
        // Only a real press may also bring the window to the front.
        await worker?.evaluate(
          (notification) => Reflect.get(self, "openNotification")(notification).catch(() => undefined),
          { data, message: data.message },
        );
      },
    });
  },
});

const harbour = "Write to Harbour Log";

test("a message in another team shows at the top, and a press leads there", async ({
  page,
  payload,
  notifications,
}) => {
  await notifications.push(payload);
  const banner = page.getByRole("status").getByRole("button");
  await expect(banner).toContainText("a ferry at 330!");
  expect(await findFaults(page)).toEqual([]);
  // It may have gone by itself since.
  await notifications.push(payload);
  await banner.click();
  await expect(composer(page)).toHaveAttribute("placeholder", harbour);
  await expect(banner).toBeHidden();
  await openDrawer(page);
  await expect(row(page, "Harbour Log")).toBeVisible();
  // Closes the drawer again, so that the next push meets the channel itself on screen.
  await page.keyboard.press("Escape");

  // Of the channel on screen only the posts are loaded.
  await Promise.all([page.waitForRequest(/\/posts\?/), notifications.push(payload)]);
  // The request proves that the push has been dealt with. Without waiting for it, this check could
  // pass before the message had even arrived.
  await expect(banner).toBeHidden();
});

test("a notification that is opened outside the app leads to its channel, and leaves a form as it is", async ({
  page,
  payload,
  notifications,
}) => {
  await page.getByRole("button", { name: "Settings", exact: true }).click();
  await page.getByRole("button", { name: "Edit Profile" }).click();
  const nickname = page.getByRole("textbox", { name: "Nickname" });
  await nickname.fill("Marlin");
  // The request for posts shows that the app has moved to the channel behind the form. Only then
  // does the next check prove that the form has outlived the move.
  await Promise.all([page.waitForRequest(/\/posts\?/), notifications.open(payload)]);
  await expect(nickname).toHaveValue("Marlin");
  await page.getByRole("button", { name: "Close" }).click();
  // The nickname was changed and not saved, so closing the form brings up a question that has to
  // be answered before the channel is in view.
  await page.getByRole("alertdialog").getByRole("button", { name: "Close" }).click();
  await expect(composer(page)).toHaveAttribute("placeholder", harbour);
});

test("a notification that starts the app leads to its channel, once", async ({ page, payload }) => {
  // The same shape that the fixture hands to the worker's function when it opens a notification.
  const notification = { data: payload, message: payload.message };
  await page.goto(`/?notification=${encodeURIComponent(JSON.stringify(notification))}`);
  await expect(composer(page)).toHaveAttribute("placeholder", harbour);
  // The parameter has to be gone from the address, or loading the page again would open the
  // notification a second time.
  await expect(page).toHaveURL("/");
});

test("what was read on another device is read here, too", async ({ page, notifications, server }) => {
  const drawer = page.getByRole("button", { name: /^My Channels/ });
  // Number turns a match such as ["11"] into 11, and the null of a label without digits into 0, so
  // a missing count reads as no mentions.
  const countMentions = async () => Number(/\d+/.exec((await drawer.getAttribute("aria-label")) ?? ""));
  const before = 10;
  await expect.poll(countMentions).toBe(before);
  // Right after a load the app asks about each mention again, and this server has not heard of the other device.
  await page.waitForTimeout(5000);
  const { channel_id } = await server.controls.postAs("tomasokafor", "restoration", "@maralindqvist?");
  // From 10 to 11: the new mention must have been counted before the push that clears it, or the
  // fall afterwards would prove nothing.
  await expect.poll(countMentions).toBe(before + 1);

  await notifications.push({ type: "clear", channel_id });
  await expect.poll(countMentions).toBeLessThanOrEqual(before);
  // The push says that the channel has been read already, so the app must not report it to the
  // server as viewed by this device.
  const told = await server.controls.requests({ path: "/channels/members/me/view" });
  expect(JSON.stringify(told)).not.toContain(channel_id);
});

/** Lets nobody look at the page any more. */
async function hide(page: Page): Promise<void> {
  // The getter on the document hides the page from its own scripts, and the event has them look
  // again. Being configurable, it could be defined a second time.
  await page.evaluate(() => {
    Object.defineProperty(document, "visibilityState", { configurable: true, get: () => "hidden" });
    document.dispatchEvent(new Event("visibilitychange"));
  });
  const [worker] = page.context().serviceWorkers();
  // The worker doesn't see the page's document. It learns of visibility from its client objects,
  // so their prototype has to give the same answer.
  await worker?.evaluate(() => {
    const client = Reflect.get(self, "WindowClient");
    Object.defineProperty(client.prototype, "visibilityState", { get: () => "hidden" });
  });
}

test("a mention that comes while nobody looks is shown by the system once, until it is read elsewhere", async ({
  page,
  context,
  server,
}) => {
  await context.grantPermissions(["notifications"]);
  // Both waits begin before signing in, since an event that fires earlier would be missed. The
  // first frame received shows that the live connection works, not merely that it was opened.
  const hasWorker = context.waitForEvent("serviceworker");
  const isLive = page.waitForEvent("websocket").then((socket) => socket.waitForEvent("framereceived"));
  await signIn(page);
  await Promise.all([hasWorker, isLive]);
  await page.evaluate(() => navigator.serviceWorker.ready);
  await hide(page);
  const shown = () =>
    page.evaluate(async () => {
      const registration = await navigator.serviceWorker.ready;
      return (await registration.getNotifications()).map(({ title, body }) => `${title} / ${body}`);
    });

  // Mentions nobody. As the list below must equal a single entry, a notification for this post
  // would fail the test.
  await server.controls.postAs("tomasokafor", "provisions", "Nothing for anybody");
  const { channel_id } = await server.controls.postAs(
    "tomasokafor",
    "restoration",
    "@maralindqvist, the **glue** is dry",
  );
  // The asterisks are gone from the expected text: the system shows plain text, so the markup has
  // to be removed beforehand.
  await expect.poll(shown).toEqual(["Restoration / Tomas Okafor: @maralindqvist, the glue is dry"]);
  await expect(page).toHaveTitle(/^\(\d+\) Velmora$/);

  // A second session of the same user stands for the other device. Reading the channel there must
  // take the notification away here.
  const phone = await TestClient.signIn(server.url, "maralindqvist", PASSWORD);
  await phone.send("POST", "/channels/members/me/view", { channel_id });
  await expect.poll(shown).toEqual([]);

  // Each open tab tells of every message, some tabs later than others.
  const tell = (...ids: string[]) =>
    page.evaluate((ids) => {
      for (const id of ids) {
        const data = { post_id: id, channel_id: id, message: id };
        navigator.serviceWorker.controller?.postMessage({ type: "push", data });
      }
    }, ids);
  await tell("first", "second");
  await expect.poll(shown).toHaveLength(2);
  // Closes them as a user would who dismisses them. What the system still shows can then no longer
  // tell the worker what it has shown before.
  await page.evaluate(async () => {
    const registration = await navigator.serviceWorker.ready;
    (await registration.getNotifications()).forEach((each) => void each.close());
  });
  // The first two ids are repeated and must stay away although nothing of them is on display, so
  // just the third may appear.
  await tell("first", "second", "third");
  await expect.poll(shown).toEqual(["Velmora / third"]);
});

test("the system asks whether it may show notifications once somebody has written", async ({ page }) => {
  // Has to run before the app's own scripts. The replacement notes on the body whether a press was
  // still in effect when the app asked, and answers as if the user had not decided.
  await page.addInitScript(() => {
    Notification.requestPermission = async () => {
      document.body.dataset.asked = `${navigator.userActivation.isActive}`;
      return "default";
    };
  });
  await signIn(page);
  const asked = () => page.locator("body").getAttribute("data-asked");
  await composer(page).fill("Who has the key?");
  // Typing alone must not bring up the question. It belongs to the press on Send, which the next
  // check confirms with "true".
  expect(await asked()).toBeNull();
  await page.getByRole("button", { name: "Send" }).click();
  await expect.poll(asked).toBe("true");
});
