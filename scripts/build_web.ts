import { execFileSync } from "node:child_process";
import { createHash } from "node:crypto";
import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { basename, join } from "node:path";
import { pathToFileURL } from "node:url";
import { minify_sync as minify } from "terser";
import { writeNotices } from "./notices.ts";

export const WEB_ROOT = "dist";

const TOOLKIT = [
  "public",
  "index.ts",
  "app.json",
  "babel.config.cjs",
  "metro.config.cjs",
  "package-lock.json",
  "scripts/build_web.ts",
  "scripts/notices.ts",
];
const SOURCES = ["src", "assets", ...TOOLKIT];

const SCRIPTS = "_expo/static/js/web";

/** Tells browsers the encoding of a text, which web servers may leave open. */
const BYTE_ORDER_MARK = "\ufeff";

const BUNDLER = {
  EXPO_OFFLINE: "1",
  EXPO_NO_TELEMETRY: "1",
  CI: "1",
  // No module changes what it exports once it has run. Looking it up as if it did takes 13 kB of the first script.
  EXPO_UNSTABLE_LIVE_BINDINGS: "false",
};

/** An app of its own, made of samples, in which the browser tests try the screen layer. */
const HARNESS = { root: "dist-harness", folder: "e2e/harness", entry: "e2e/harness/entry.tsx" };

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

function fingerprint(sources: string[]): string {
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith("EXPO_PUBLIC_"));
  const hash = createHash("sha256").update(JSON.stringify(settings.sort()));
  for (const file of sources.flatMap(filesOf)) {
    hash.update(file).update(readFileSync(file));
  }
  return hash.digest("hex");
}

/** Only screens that open later have styles of their own. In the page's head they would hold up its first sight. */
function moveStylesToEnd(page: string): void {
  const html = readFileSync(page, "utf8");
  const links = html.match(/<link [^>]*\.css"[^>]*>/g) ?? [];
  const withoutLinks = links.reduce((text, link) => text.replace(link, ""), html);
  const styles = links.filter((link) => link.includes('rel="stylesheet"')).join("");
  writeFileSync(page, withoutLinks.replace("</body>", `${styles}</body>`));
}

/** The paths of the modules in all scripts, from the source maps, which then have served their purpose. */
function takeModules(root: string): string[] {
  const maps = filesOf(join(root, SCRIPTS)).filter((file) => file.endsWith(".map"));
  const modules = maps.flatMap((map): string[] => JSON.parse(readFileSync(map, "utf8")).sources);
  for (const map of maps) {
    rmSync(map);
  }
  return modules;
}

/** The bundler shortens the names of each module by itself. Alike in all of them, they save 13 kB of the first script. */
function shortenNames(root: string): void {
  for (const script of filesOf(join(root, SCRIPTS))) {
    const { code = "" } = minify(readFileSync(script, "utf8"), {
      compress: false,
      // One other letter doubles the room that a whole script takes, and the time to read it.
      format: { comments: false, ascii_only: true },
    });
    writeFileSync(script, code);
  }
}

/** The app for Android leads to the same notices, and carries some packages more. */
const listAndroidPackages = (): string[] =>
  Object.keys(JSON.parse(readFileSync("package.json", "utf8")).dependencies).map(
    (name) => `/node_modules/${name}/`,
  );

function build(root: string, sources: string[], settings: Record<string, string>): void {
  const stamp = join(root, ".sources");
  const print = fingerprint(sources);
  if (existsSync(stamp) && readFileSync(stamp, "utf8") === print) {
    return;
  }
  console.log(`Building ${root}, which can take two minutes the first time…`);
  const options = ["--platform", "web", "--output-dir", root, "--source-maps", "external"];
  execFileSync("npx", ["expo", "export", ...options], {
    stdio: ["ignore", "ignore", "inherit"],
    env: { ...process.env, ...BUNDLER, ...settings },
  });
  moveStylesToEnd(join(root, "index.html"));
  const notices = writeNotices([...takeModules(root), ...listAndroidPackages()]);
  writeFileSync(join(root, "notices.txt"), BYTE_ORDER_MARK + notices);
  shortenNames(root);
  writeFileSync(stamp, print);
}

/** Builds the web app into `dist`, unless what lies there was built from the same sources. */
export const buildWeb = (): void => build(WEB_ROOT, SOURCES, {});

/** Builds the app of samples for the browser tests. */
export const buildHarness = (): void =>
  build(HARNESS.root, [...SOURCES, HARNESS.folder, "phone/sample_props.ts"], { APP_ENTRY: HARNESS.entry });

/** Builds a page from one file that uses the toolkit alone, to measure the app against. Returns its folder. */
export function buildBarePage(entry: string): string {
  const root = join("dist-bare", basename(entry, ".tsx"));
  build(root, [...TOOLKIT, entry], { APP_ENTRY: entry });
  return root;
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? "").href) {
  buildWeb();
}
