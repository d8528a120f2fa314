import { defineConfig } from "@playwright/test";
import { findChromium } from "./scripts/chromium.ts";

/** What the app does after a while then comes later, too. */
const patience = Number(process.env.STRETCH_TIMERS ?? 1);

export default defineConfig({
  testDir: "e2e",
  globalSetup: "./e2e/global_setup.ts",
  fullyParallel: true,
  workers: process.env.CI ? 4 : "50%",
  // A shared machine can stall for a moment; what fails three times is broken.
  retries: process.env.CI ? 2 : 0,
  timeout: 90_000 * patience,
  expect: { timeout: 15_000 * patience },
  reporter: [["list"], ["json", { outputFile: ".cache/browser.json" }]],
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    locale: "en-GB",
    timezoneId: "Europe/Berlin",
    // Nothing to wait for while screens slide in.
    contextOptions: { reducedMotion: "reduce" },
    trace: process.env.CI ? "on-first-retry" : "off",
    launchOptions: {
      executablePath: findChromium(),
      args: [
        "--disable-quic",
        "--disable-background-networking",
        "--disable-component-update",
        "--disable-sync",
        // An address to which browsers give only what pages without https get.
        "--host-resolver-rules=MAP chat.test 127.0.0.1",
        // Lets a page ask what screen readers call a thing.
        "--enable-blink-features=ComputedAccessibilityInfo",
      ],
    },
  },
});
