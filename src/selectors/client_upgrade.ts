/*
 * Pairs the app's own version with the Android versions in the server config and the build's
 * upgrade settings, memoized until the config object changes.
 */
import { createSelector } from "reselect";
import { BuildConfig } from "@/platform/build_config";
import { deviceInfo } from "@/platform/device/device_info";
import { getConfig } from "@/selectors/general";

export const getClientUpgradeInfo = createSelector(
  [getConfig],
  ({ AndroidMinVersion, AndroidLatestVersion }) => ({
    currentVersion: deviceInfo.appVersion,
    minVersion: AndroidMinVersion,
    latestVersion: AndroidLatestVersion,
    downloadLink: BuildConfig.MobileClientUpgradeAndroidApkLink,
    forceUpgrade: BuildConfig.EnableForceMobileClientUpgrade,
  }),
);
