import { execFileSync } from "node:child_process";
import { createHash } from "node:crypto";
import { existsSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { pathToFileURL } from "node:url";

export const WEB_ROOT = "dist";

const SOURCES = [
  "src",
  "assets",
  "public",
  "index.ts",
  "app.json",
  "babel.config.cjs",
  "metro.config.cjs",
  "package-lock.json",
];
const STAMP = join(WEB_ROOT, ".sources");

function filesOf(path: string): string[] {
  if (!existsSync(path)) {
    return [];
  }
  try {
    return readdirSync(path, { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile() && !entry.name.includes(".test."))
      .map((entry) => join(entry.parentPath, entry.name))
      .sort();
  } catch {
    return [path];
  }
}

function fingerprint(): string {
  const hash = createHash("sha256");
  for (const file of SOURCES.flatMap(filesOf)) {
    hash.update(file).update(readFileSync(file));
  }
  return hash.digest("hex");
}

/** Builds the web app into `dist`, unless what lies there was built from the same sources. */
export function buildWeb(): void {
  const sources = fingerprint();
  if (existsSync(STAMP) && readFileSync(STAMP, "utf8") === sources) {
    return;
  }
  console.log("Building the web app…");
  execFileSync("npx", ["expo", "export", "--platform", "web", "--output-dir", WEB_ROOT], {
    stdio: ["ignore", "ignore", "inherit"],
    env: { ...process.env, EXPO_OFFLINE: "1", EXPO_NO_TELEMETRY: "1", CI: "1" },
  });
  writeFileSync(STAMP, sources);
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? "").href) {
  buildWeb();
}
