import { defineConfig } from "@playwright/test";

export default defineConfig({
  testDir: ".",
  testMatch: ["reading_list.ts", "windows.ts"],
  globalSetup: "./global_setup.ts",
  outputDir: "../../test-results",
  // A film of one window shows where another one takes its time.
  workers: 1,
  timeout: 300_000,
  expect: { timeout: 30_000 },
  reporter: "list",
});
