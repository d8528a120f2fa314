/*
 * Finds a Chromium or Chrome on the machine, and on demand tries to install one before giving up
 * with an error.
 */
import { findProgram, installPackages } from "./programs.ts";

const NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable"];

/**
 * With `||` instead of `??`, an empty CHROMIUM_PATH counts as not set.
 */
export const findChromium = (): string | undefined =>
  process.env.CHROMIUM_PATH || NAMES.map(findProgram).find((path) => path !== undefined);

/** Chromium's path; on a Debian machine where we may, installs it first. */
export function requireChromium(): string {
  if (!findChromium()) {
    installPackages(["chromium"]);
  }
  const found = findChromium();
  if (!found) {
    throw new Error(
      "The browser tests need Chromium: install it (Debian: `apt install chromium`) or set CHROMIUM_PATH to a Chromium or Chrome.",
    );
  }
  return found;
}
