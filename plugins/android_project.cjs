const { existsSync } = require("node:fs");
const { join } = require("node:path");
const {
  AndroidConfig: { Manifest },
  CodeGenerator: { mergeContents },
  withAndroidManifest,
  withAppBuildGradle,
  withGradleProperties,
  withMainActivity,
  withPlugins,
} = require("expo/config-plugins");

/** The key-value store holds 6 MB unless told otherwise, which the saved state of a large organisation fills. */
const withRoomForState = (config) =>
  withGradleProperties(config, (project) => {
    project.modResults.push({ type: "property", key: "AsyncStorage_db_size_in_MB", value: "100" });
    return project;
  });

/** Since Android 10 every app may add to the person's downloads. */
const withDownloads = (config) =>
  withAndroidManifest(config, (project) => {
    for (const { $ } of project.modResults.manifest["uses-permission"]) {
      if ($["android:name"] === "android.permission.WRITE_EXTERNAL_STORAGE") {
        $["android:maxSdkVersion"] = "28";
      }
    }
    return project;
  });

/** Android tells only of those apps that were asked for here, and messages link to all kinds of them. */
const withLinksToApps = (config) =>
  withAndroidManifest(config, (project) => {
    const action = [{ $: { "android:name": "android.intent.action.VIEW" } }];
    const data = [{ $: { "android:scheme": "*" } }];
    const [{ intent }] = project.modResults.manifest.queries;
    intent.push({ action, data });
    return project;
  });

/** The app has no language that is written from right to left, and its drawers come from the left. */
const withoutMirroring = (config) =>
  withAndroidManifest(config, (project) => {
    // Whatever the packages say.
    const own = { "android:supportsRtl": "false", "tools:replace": "android:supportsRtl" };
    Object.assign(Manifest.getMainApplicationOrThrow(project.modResults).$, own);
    return project;
  });

const IMPORTS = `
import android.content.Intent
import com.corvane.velmora.keepTogether`;

const ON_CREATE = `
    // Android hands over what has once begun the task whenever it builds this activity anew.
    if (savedInstanceState != null || (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0) {
      intent = Intent(Intent.ACTION_MAIN)
    }
    intent.keepTogether()`;

const ON_NEW_INTENT = `
  override fun onNewIntent(intent: Intent) {
    intent.keepTogether()
    // The script asks for it when it starts, which may be later.
    setIntent(intent)
    super.onNewIntent(intent)
  }
`;

/** A share or a link counts once, and nothing of a share gets lost. */
const withIntents = (config) =>
  withMainActivity(config, (project) => {
    const add = (tag, newSrc, anchor, offset) => {
      const src = project.modResults.contents;
      project.modResults.contents = mergeContents({
        tag,
        src,
        newSrc,
        anchor,
        offset,
        comment: "//",
      }).contents;
    };
    add("imports", IMPORTS, /^import android.os.Build$/, 0);
    add("new intent", ON_NEW_INTENT, /^class MainActivity/, 1);
    add("start", ON_CREATE, /super.onCreate\(null\)/, 0);
    return project;
  });

/** Pushes need a file from the service that brings them. */
function withPushService(config) {
  const file = "google-services.json";
  const hasFile = existsSync(join(config._internal.projectRoot, file));
  return hasFile ? { ...config, android: { ...config.android, googleServicesFile: file } } : config;
}

const RELEASE = 'apply from: "$rootDir/../plugins/release.gradle"';

const withRelease = (config) =>
  withAppBuildGradle(config, (project) => {
    const lines = project.modResults.contents.split("\n").filter((line) => line !== RELEASE);
    project.modResults.contents = [...lines, RELEASE, ""].join("\n");
    return project;
  });

module.exports = (config) =>
  withPlugins(config, [
    withRoomForState,
    withDownloads,
    withLinksToApps,
    withoutMirroring,
    withIntents,
    withPushService,
    withRelease,
  ]);
