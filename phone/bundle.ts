/*
 * Bundles index.ts for Android through Expo's export:embed and writes the result to BUNDLE; setup
 * rejects if the command fails.
 */
import { execFile } from "node:child_process";
import { join } from "node:path";
import { promisify } from "node:util";

export const BUNDLE = join(import.meta.dirname, "../.cache/phone/index.android.bundle");
const CONFIG = join(import.meta.dirname, "metro.config.cjs");

/** Builds the script as it goes into the app for Android, only readable. */
export async function setup(): Promise<void> {
  const env = {
    ...process.env,
    EXPO_OFFLINE: "1",
    EXPO_NO_TELEMETRY: "1",
    EXPO_OVERRIDE_METRO_CONFIG: CONFIG,
  };
  const options = [
    "--entry-file",
    "index.ts",
    "--platform",
    "android",
    "--dev",
    "false",
    "--minify",
    "false",
  ];
  // No cwd is given, so the command runs in the directory that the current process works in.
  await promisify(execFile)("npx", ["expo", "export:embed", ...options, "--bundle-output", BUNDLE], { env });
}
