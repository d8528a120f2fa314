/*
 * Prepares what the simulated phone needs by running Expo's command line: a native Android project
 * and a script bundle, both under .cache/phone. setup makes the project first and the bundle
 * second, and a command that fails rejects, so nothing after it runs.
 */
import { execFile } from "node:child_process";
import { cp, mkdir, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { promisify } from "node:util";

const ROOT = join(import.meta.dirname, "..");
const CONFIG = join(import.meta.dirname, "metro.config.cjs");

/** The script as it goes into the app for Android, only readable. */
export const BUNDLE = join(ROOT, ".cache/phone/index.android.bundle");
/** The system's own part of the app. */
export const PROJECT = join(ROOT, ".cache/phone/project");
const PROJECT_SOURCES = ["app.json", "package.json", "plugins", "assets"];

/**
 * The settings are spread last and so win over the environment and the two fixed entries.
 */
function runExpo(options: string[], cwd: string, settings: Record<string, string> = {}) {
  const env = { ...process.env, EXPO_OFFLINE: "1", EXPO_NO_TELEMETRY: "1", ...settings };
  return promisify(execFile)("npx", ["expo", ...options], { cwd, env });
}

const bundle = () =>
  runExpo(
    [
      ...["export:embed", "--entry-file", "phone/entry.ts", "--platform", "android"],
      ...["--dev", "false", "--minify", "false", "--bundle-output", BUNDLE],
    ],
    ROOT,
    { EXPO_OVERRIDE_METRO_CONFIG: CONFIG },
  );

async function makeProject(): Promise<void> {
  // Clears what an earlier run left; force lets the first run pass, when there is no folder yet.
  await rm(PROJECT, { recursive: true, force: true });
  await mkdir(PROJECT, { recursive: true });
  await Promise.all(
    PROJECT_SOURCES.map((name) => cp(join(ROOT, name), join(PROJECT, name), { recursive: true })),
  );
  // As whoever wants pushes puts it there.
  await writeFile(join(PROJECT, "google-services.json"), "{}");
  // Runs inside the copy, so that the generated files land there and not among the sources.
  await runExpo(["prebuild", "--platform", "android", "--no-install"], PROJECT);
}

export async function setup(): Promise<void> {
  await makeProject();
  await bundle();
}
