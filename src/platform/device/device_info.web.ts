import app from "../../../app.json";
import { getWindowSize } from "../views/window_size.web";
import { ownScript } from "./build.web";
import { type DeviceInfo, NARROWEST_TABLET } from "./types/device_info";

const SMALLEST_TABLET_SIDE = 600;

/** A phone stays one when it is turned. Its screen keeps the size that a keyboard takes from the window. */
function isHandset(): boolean {
  const { matchMedia, screen } = globalThis;
  return (
    matchMedia?.("(pointer: coarse)").matches && Math.min(screen.width, screen.height) < SMALLEST_TABLET_SIDE
  );
}

/** A hash in the name of the script, so that what one build has saved is not taken for another's. */
const [, buildHash] = /([0-9a-f]{8})\.js$/.exec(ownScript ?? "") ?? [];

export const deviceInfo: DeviceInfo = {
  appVersion: app.expo.version,
  buildNumber: buildHash ?? String(app.expo.android.versionCode),
  bundleId: app.expo.android.package,
  // The browser names itself. Set by the app, the header would need the consent of a server elsewhere.
  userAgent: "",
  // Sound, vibration and light of notifications belong to the system from level 26 on, as in a browser.
  apiLevel: 26,
  brand: "",
  deviceId: "",
  deviceType: isHandset() ? "Handset" : "Tablet",
  uniqueId: "",
  isEmulator: false,
  manufacturer: "",
  maxMemory: 0,
  model: "",
  systemName: "Web",
  systemVersion: "",
};

export function deviceLocale(): string {
  return globalThis.navigator?.language?.replaceAll("_", "-") || "en";
}

export function deviceCountry(): string {
  return new Intl.Locale(deviceLocale()).region ?? "";
}

/** Whether the window has room for what a tablet shows side by side. */
export const isTablet = (): boolean => !isHandset() && getWindowSize().width >= NARROWEST_TABLET;
