import { TestClient } from "../server/test_client";
import { expect, PASSWORD, signIn, test } from "./fixtures";

test("a lost connection is shown, comes back by itself, and has cost nothing", async ({ page, server }) => {
  await signIn(page);
  await page.getByText("Mara Lindqvist").first().waitFor();
  await server.controls.refuseSockets();
  await server.controls.dropSockets();
  await expect(page.getByText("Connecting...")).toBeVisible();

  const [{ path = "" } = {}] = await server.controls.requests({ path: "/channels/*/posts" });
  const channelId = path.split("/")[2] ?? "";
  await server.controls.postAs("tomasokafor", channelId, "Who has the key?");
  const tomas = await TestClient.signIn(server.url, "tomasokafor", PASSWORD);
  await tomas.send("PUT", `/channels/${channelId}/patch`, { display_name: "Dry Dock" });
  await server.controls.refuseSockets(false);
  await expect(page.getByText("Connected", { exact: true })).toBeVisible();
  await expect(page.getByText("Who has the key?")).toBeVisible();
  await expect(page.getByRole("heading", { name: "Dry Dock", exact: true })).toBeVisible();
  await expect(page.getByText("Connected", { exact: true })).toBeHidden();
});

test("without a network the bar says so, until there is one again", async ({ page, context }) => {
  await signIn(page);
  await page.getByText("Mara Lindqvist").first().waitFor();
  await context.setOffline(true);
  await expect(page.getByText("No internet connection")).toBeVisible();
  await context.setOffline(false);
  await expect(page.getByText("No internet connection")).toBeHidden();
  await expect(page.getByText("Connected", { exact: true })).toBeHidden();
});

test("a moment without a network doesn't leave the user shown as offline", async ({ page, context }) => {
  await page.emulateMedia({ reducedMotion: "no-preference" });
  await signIn(page);
  await page.getByRole("button", { name: "Settings" }).click();
  await context.setOffline(true);
  await expect(page.getByText("No internet connection")).toBeVisible();
  await context.setOffline(false);
  await expect(page.getByText("Connected", { exact: true })).toBeVisible();
  await expect(page.getByText("Connected", { exact: true })).toBeHidden();
  await expect(page.getByRole("button", { name: "Online" })).toBeVisible();
});
