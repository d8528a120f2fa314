/*
 * Checks the native Android project by reading its files: the manifest is parsed once before the
 * tests and shared, while Kotlin, Gradle and resource files are matched as text. The app's own
 * files lie under PROJECT, but package.json and node_modules are looked up from the working
 * directory, so the tests have to be run from the root of the repository. No test changes the
 * manifest, so their order is free.
 */
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { AndroidConfig } from "expo/config-plugins";
import { beforeAll, expect, test } from "vitest";
import { PROJECT } from "./build";

type Manifest = Awaited<ReturnType<typeof AndroidConfig.Manifest.readAndroidManifestAsync>>;

const MAIN = join(PROJECT, "android/app/src/main");

let manifest: Manifest;

beforeAll(async () => {
  manifest = await AndroidConfig.Manifest.readAndroidManifestAsync(join(MAIN, "AndroidManifest.xml"));
});

/**
 * A package without Android code has no such manifest. Its failed read becomes undefined, which
 * the caller leaves out, as it does for a manifest that can't be parsed.
 */
const readLibrary = (name: string) =>
  AndroidConfig.Manifest.readAndroidManifestAsync(
    join("node_modules", name, "android/src/main/AndroidManifest.xml"),
  ).catch(() => undefined);

/**
 * An entry for android.permission.CAMERA comes out with the name CAMERA beside its other
 * attributes, such as tools:node. A manifest without permissions gives an empty list.
 */
const permissionsOf = ({ manifest: { "uses-permission": permissions = [] } }: Manifest) =>
  permissions.map(({ $ }) => ({ ...$, name: $["android:name"].replace("android.permission.", "") }));

test("the app asks for no more than it uses, whatever its packages would like", async () => {
  const { dependencies } = JSON.parse(await readFile("package.json", "utf8"));
  const libraries = await Promise.all(Object.keys(dependencies).map(readLibrary));
  const own = permissionsOf(manifest);
  // An entry counts as refused by having a tools:node attribute, whatever its value. Its name is
  // then taken out of the union of what app and packages ask for.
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
  // A filter becomes its action and then its schemes or MIME types, such as VIEW and corvane. One
  // without data leaves just the action. The order of the filters in the manifest counts too.
  const opened = filters.map(({ action, data }) => [
    action?.[0]?.$["android:name"].replace("android.intent.action.", ""),
    ...(data ?? []).map(({ $ }) => $["android:scheme"] ?? $["android:mimeType"]),
  ]);
  expect(opened).toEqual([["MAIN"], ["VIEW", "corvane"], ["SEND", "*/*"], ["SEND_MULTIPLE", "*/*"]]);
  // Since Android 11 an app sees others only as far as its queries allow.
  const schemes = manifest.manifest.queries.flatMap(({ intent = [] }) =>
    intent.flatMap(({ data = [] }) => data.map(({ $ }) => $?.["android:scheme"])),
  );
  expect(schemes).toContain("*");
});

test("the main activity heeds an intent once, and reads all of a share", async () => {
  const activity = await readFile(join(MAIN, "java/com/corvane/velmora/MainActivity.kt"), "utf8");
  expect(activity).toMatch(/intent = Intent\(Intent.ACTION_MAIN\)\s+}\s+intent.keepTogether\(\)/);
  expect(activity).toMatch(
    /intent.keepTogether\(\)\s+\/\/.*\s+setIntent\(intent\)\s+super.onNewIntent\(intent\)/,
  );
});

test("a release is told its settings, and receives pushes", async () => {
  const build = await readFile(join(PROJECT, "android/app/build.gradle"), "utf8");
  // Here the m flag lets the pattern match a line in the middle. The next pattern goes without it,
  // so its $ is the end of the file.
  expect(build).toMatch(/^apply plugin: 'com.google.gms.google-services'$/m);
  // What comes last holds.
  expect(build).toMatch(/\napply from: "\$rootDir\/\.\.\/plugins\/release\.gradle"\n$/);
});

test("the app appears under its own name and icon, also while it starts", async () => {
  const read = (path: string) => readFile(join(MAIN, "res", path), "utf8");
  expect(await read("values/strings.xml")).toContain('<string name="app_name">Velmora</string>');
  expect(await read("mipmap-anydpi-v26/ic_launcher.xml")).toContain("@color/iconBackground");
  const colors = await read("values/colors.xml");
  expect(colors).toContain('<color name="iconBackground">#1d4f91</color>');
  expect(colors).toContain('<color name="splashscreen_background">#1d4f91</color>');
  expect(await read("values/styles.xml")).toContain('parent="Theme.SplashScreen"');
});
