import { execFileSync, spawnSync } from "node:child_process";
import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";

const NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable"];

function onPath(name: string): string | undefined {
  const path: string = process.env.PATH ?? "";
  return path
    .split(delimiter)
    .map((folder) => join(folder, name))
    .find((path) => {
      try {
        accessSync(path, constants.X_OK);
        return true;
      } catch {
        return false;
      }
    });
}

export const findChromium = (): string | undefined =>
  process.env.CHROMIUM_PATH || NAMES.map(onPath).find((path) => path !== undefined);

/** Chromium's path; on a Debian machine where we may, installs it first. */
export function requireChromium(): string {
  const found = findChromium();
  if (found) {
    return found;
  }
  if (process.getuid?.() === 0 && onPath("apt-get")) {
    console.log("Chromium is missing: installing Debian's package.");
    const options = { stdio: ["ignore", "ignore", "inherit"] as ("ignore" | "inherit")[] };
    spawnSync("apt-get", ["update", "-qq"], options);
    execFileSync("apt-get", ["install", "-y", "-qq", "--no-install-recommends", "chromium"], options);
    const installed = findChromium();
    if (installed) {
      return installed;
    }
  }
  throw new Error(
    "The browser tests need Chromium: install it (Debian: `apt install chromium`) or set CHROMIUM_PATH to a Chromium or Chrome.",
  );
}
