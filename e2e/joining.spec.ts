/*
 * Browser tests of joining: finding a channel among those not yet joined, getting over failed
 * requests on the way, and joining a first team. The channel tests share one way in, through the
 * drawer to the list of more channels. Routes and failures have to be set before that way is
 * taken, because the requests they are meant for are made along it.
 */
import type { Page } from "@playwright/test";
import { button, expect, findFaults, openDrawer, signIn, test, title } from "./fixtures";

async function openMoreChannels(page: Page) {
  await signIn(page);
  await openDrawer(page);
  await button(page, "More Channels").click();
  await expect(page.getByRole("heading", { name: "More Channels" })).toBeVisible();
}

test("a channel to join is found behind pages of joined ones, and opens", async ({ page, server }) => {
  // Pages of one channel instead of fifty make the few channels of the server fill several pages.
  // The list has to go on asking by itself, which the page numbers 0 to 4 below confirm.
  await page.route(/per_page=50/, (route) =>
    route.continue({ url: route.request().url().replace("per_page=50", "per_page=1") }),
  );
  await openMoreChannels(page);
  await expect(button(page, "Sea Songs")).toBeVisible();
  const search = page.getByRole("textbox", { name: "Search" });
  // Matched without regard to case and in the middle of the name: `Sea Songs` contains `a Son`,
  // but not `a sonata`.
  await search.fill("A SON");
  await expect(button(page, "Sea Songs")).toBeVisible();
  await search.fill("a sonata");
  await expect(page.getByText("No Results").first()).toBeVisible();
  expect(await findFaults(page)).toEqual([]);
  await button(page, "Cancel").click();

  await button(page, "Sea Songs").click();
  await expect(title(page, "Sea Songs")).toBeVisible();
  await expect(page.getByText("The third one is about a goat.")).toBeVisible();
  const asked = await server.controls.requests({ method: "GET", path: "/teams/*/channels" });
  expect(asked.map(({ query }) => query.page)).toEqual(["0", "1", "2", "3", "4"]);

  // The channel just joined was the last one left, so the list is now empty and says so.
  await openDrawer(page);
  await button(page, "More Channels").click();
  await expect(page.getByText("No more channels to join")).toBeVisible();
});

test("channels that can't be loaded or joined say so, and can be tried again", async ({ page, server }) => {
  await server.controls.failNext({ method: "GET", path: "/teams/*/channels" });
  await openMoreChannels(page);
  await expect(button(page, "Try Again")).toBeVisible();
  const search = page.getByRole("textbox", { name: "Search" });
  // The search works although the list failed to load. Once it is cleared, the failure and its
  // button are back.
  await search.fill("a son");
  await expect(button(page, "Sea Songs")).toBeVisible();
  await search.clear();
  await button(page, "Try Again").click();
  await server.controls.failNext({ method: "POST", path: "/channels/*/members" }, { message: "Too loud." });
  await button(page, "Sea Songs").click();
  await expect(page.getByText("Too loud.")).toBeVisible();
  await button(page, "OK").click();
  // After a refused attempt the screen can be used again, and the same channel can be pressed once
  // more.
  await expect(button(page, "Create")).toBeEnabled();
  await button(page, "Sea Songs").click();
  await expect(title(page, "Sea Songs")).toBeVisible();
});

test("somebody without a team joins one", async ({ page, server }) => {
  // Set before signing in, since somebody without a team is shown the list of teams right away.
  await server.controls.failNext({ method: "GET", path: "/teams" });
  await signIn(page, "pilarquintal");
  await button(page, "Try Again").click();
  await button(page, "Boathouse").click();
  await expect(title(page, "Boat Shed")).toBeVisible();
});
