const { withAndroidManifest, withGradleProperties, withPlugins } = require("expo/config-plugins");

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

module.exports = (config) => withPlugins(config, [withRoomForState, withDownloads, withLinksToApps]);
