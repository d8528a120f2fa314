import { execFile } from "node:child_process";
import { cp, mkdtemp, readFile, rm, symlink } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { promisify } from "node:util";
import { AndroidConfig } from "expo/config-plugins";
import { afterAll, beforeAll, expect, test } from "vitest";

type Manifest = Awaited<ReturnType<typeof AndroidConfig.Manifest.readAndroidManifestAsync>>;

const SOURCES = ["app.json", "package.json", "plugins", "assets"];
const RESOURCES = "android/app/src/main/res";

let folder: string;
let manifest: Manifest;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), "android-"));
  await Promise.all(SOURCES.map((name) => cp(name, join(folder, name), { recursive: true })));
  await symlink(join(process.cwd(), "node_modules"), join(folder, "node_modules"));
  const env = { ...process.env, EXPO_OFFLINE: "1", EXPO_NO_TELEMETRY: "1" };
  const command = ["expo", "prebuild", "--platform", "android", "--no-install"];
  await promisify(execFile)("npx", command, { cwd: folder, env });
  manifest = await readManifest(folder);
}, 60_000);

afterAll(() => rm(folder, { recursive: true }));

const readManifest = (project: string) =>
  AndroidConfig.Manifest.readAndroidManifestAsync(join(project, "android/app/src/main/AndroidManifest.xml"));

const readLibrary = (name: string) =>
  AndroidConfig.Manifest.readAndroidManifestAsync(
    join("node_modules", name, "android/src/main/AndroidManifest.xml"),
  ).catch(() => undefined);

const permissionsOf = ({ manifest: { "uses-permission": permissions = [] } }: Manifest) =>
  permissions.map(({ $ }) => ({ ...$, name: $["android:name"].replace("android.permission.", "") }));

test("the app asks for no more than it uses, whatever its packages would like", async () => {
  const { dependencies } = JSON.parse(await readFile("package.json", "utf8"));
  const libraries = await Promise.all(Object.keys(dependencies).map(readLibrary));
  const own = permissionsOf(manifest);
  const refused = new Set(own.filter((permission) => "tools:node" in permission).map(({ name }) => name));
  const asked = new Set(
    [...own, ...libraries.flatMap((library) => (library ? permissionsOf(library) : []))].map(
      ({ name }) => name,
    ),
  );
  expect([...asked].filter((name) => !refused.has(name)).sort()).toEqual([
    "ACCESS_NETWORK_STATE",
    "CAMERA",
    "INTERNET",
    "POST_NOTIFICATIONS",
    // Reminders outlive a restart of the phone.
    "RECEIVE_BOOT_COMPLETED",
    "USE_BIOMETRIC",
    "USE_FINGERPRINT",
    "VIBRATE",
    // For downloads, which go on while the screen is dark.
    "WAKE_LOCK",
    "WRITE_EXTERNAL_STORAGE",
  ]);
  expect(own).toContainEqual(
    expect.objectContaining({ name: "WRITE_EXTERNAL_STORAGE", "android:maxSdkVersion": "28" }),
  );
});

test("messages and keys stay on the phone, and servers without https are reached", () => {
  expect(AndroidConfig.Manifest.getMainApplicationOrThrow(manifest).$).toMatchObject({
    "android:allowBackup": "false",
    "android:usesCleartextTraffic": "true",
  });
});

test("links and whatever other apps share open the app, and links in messages open other apps", () => {
  const { "intent-filter": filters = [] } = AndroidConfig.Manifest.getMainActivityOrThrow(manifest);
  const opened = filters.map(({ action, data }) => [
    action?.[0]?.$["android:name"].replace("android.intent.action.", ""),
    ...(data ?? []).map(({ $ }) => $["android:scheme"] ?? $["android:mimeType"]),
  ]);
  expect(opened).toEqual([["MAIN"], ["VIEW", "corvane"], ["SEND", "*/*"], ["SEND_MULTIPLE", "*/*"]]);
  const schemes = manifest.manifest.queries.flatMap(({ intent = [] }) =>
    intent.flatMap(({ data = [] }) => data.map(({ $ }) => $?.["android:scheme"])),
  );
  expect(schemes).toContain("*");
});

test("the app appears under its own name and icon", async () => {
  const read = (path: string) => readFile(join(folder, RESOURCES, path), "utf8");
  expect(await read("values/strings.xml")).toContain('<string name="app_name">Velmora</string>');
  expect(await read("mipmap-anydpi-v26/ic_launcher.xml")).toContain("@color/iconBackground");
  expect(await read("values/colors.xml")).toContain('<color name="iconBackground">#1d4f91</color>');
});
