import { test as base, expect, type Page } from "@playwright/test";
import { type ControlClient, createControlClient } from "../server/control_client";
import { startServer } from "../server/start";

export { expect };

export const PASSWORD = "harbour-lights";

interface DemoServer {
  url: string;
  controls: ControlClient;
}

/** Every worker has a chat server of its own, with the built app on it, and every test finds it as new. */
export const test = base.extend<{ server: DemoServer }, { workerServer: DemoServer }>({
  workerServer: [
    // biome-ignore lint/correctness/noEmptyPattern: the first argument must be a pattern
    async ({}, use) => {
      const server = await startServer({ port: 0, controls: true, webRoot: "dist" });
      await use({ url: server.url, controls: createControlClient(server.url) });
      await server.close();
    },
    { scope: "worker" },
  ],
  server: async ({ workerServer }, use) => {
    await workerServer.controls.reset();
    await use(workerServer);
  },
  baseURL: async ({ server }, use) => use(server.url),
});

/** Signs in through the screens and waits for the first channel. */
export async function signIn(page: Page, username = "maralindqvist", address = "/"): Promise<void> {
  await page.goto(address);
  await page.getByRole("textbox", { name: /Username/ }).fill(username);
  await page.getByRole("textbox", { name: "Password" }).fill(PASSWORD);
  await page.getByRole("button", { name: "Sign in" }).click();
  await expect(page.getByRole("button", { name: "Sign in" })).toBeHidden();
}
