import app from "../../../app.json";
import { getWindowSize } from "../views/window_size.web";
import type { DeviceInfo } from "./types/device_info";

const SMALLEST_TABLET_SIDE = 600;

export const deviceInfo: DeviceInfo = {
  appVersion: app.expo.version,
  buildNumber: String(app.expo.android.versionCode),
  bundleId: app.expo.android.package,
  // The browser names itself. Set by the app, the header would need the consent of a server elsewhere.
  userAgent: "",
  // Sound, vibration and light of notifications belong to the system from level 26 on, as in a browser.
  apiLevel: 26,
  brand: "",
  deviceId: "",
  deviceType: isTablet() ? "Tablet" : "Handset",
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

export function isTablet(): boolean {
  // A touch screen keeps its size when the keyboard or the browser's bars take room from the window.
  const touch = globalThis.matchMedia?.("(pointer: coarse)").matches;
  const { width, height } = touch ? globalThis.screen : getWindowSize();
  return Math.min(width, height) >= SMALLEST_TABLET_SIDE;
}
