/*
 * Finds programs by going through the folders of PATH in order, and installs Debian packages where
 * that search finds apt-get.
 */
import { spawnSync } from "node:child_process";
import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";

export function findProgram(name: string): string | undefined {
  const path: string = process.env.PATH ?? "";
  return path
    .split(delimiter)
    .map((folder) => join(folder, name))
    .find((path) => {
      // `accessSync` tells a missing or non-executable file by throwing.
      try {
        accessSync(path, constants.X_OK);
        return true;
      } catch {
        return false;
      }
    });
}

/** On a Debian machine where we may. */
export function installPackages(names: readonly string[]): void {
  // `getuid` doesn't exist on Windows, hence the optional call. Without root or apt-get, nothing
  // happens.
  if (process.getuid?.() === 0 && findProgram("apt-get")) {
    console.log(`Installing Debian's ${names.join(", ")}.`);
    const options = { stdio: ["ignore", "ignore", "inherit"] as ("ignore" | "inherit")[] };
    spawnSync("apt-get", ["update", "-qq"], options);
    spawnSync("apt-get", ["install", "-y", "-qq", "--no-install-recommends", ...names], options);
  }
}
