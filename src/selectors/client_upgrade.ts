import { createSelector } from "reselect";
import { BuildConfig } from "@/build_config";
import { deviceInfo } from "@/platform/device_info";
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
