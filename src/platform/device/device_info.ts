/*
 * Gathers what Expo tells of the app, the device and its locale. The facts are read once, when the
 * module loads, while locale, country and the room for a tablet layout are asked anew at each
 * call.
 */
import * as Application from "expo-application";
import * as Device from "expo-device";
import { getLocales } from "expo-localization";

import { getWindowSize } from "../views/window_size";
import { type DeviceInfo, NARROWEST_TABLET } from "./types/device_info";

const isTabletDevice = Device.deviceType === Device.DeviceType.TABLET;
const appVersion = Application.nativeApplicationVersion ?? "";

/**
 * What the system doesn't know becomes an empty text or 0, so that readers of these fields needn't
 * handle null.
 */
export const deviceInfo: DeviceInfo = {
  appVersion,
  buildNumber: Application.nativeBuildVersion ?? "",
  bundleId: Application.applicationId ?? "",
  userAgent: `Velmora/${appVersion} (Android ${Device.osVersion}; ${Device.modelName})`,
  apiLevel: Device.platformApiLevel ?? 0,
  brand: Device.brand ?? "",
  deviceId: Device.modelId ?? Device.designName ?? "",
  deviceType: isTabletDevice ? "Tablet" : "Handset",
  uniqueId: Application.getAndroidId(),
  isEmulator: !Device.isDevice,
  manufacturer: Device.manufacturer ?? "",
  maxMemory: Device.totalMemory ?? 0,
  model: Device.modelName ?? "",
  systemName: Device.osName ?? "",
  systemVersion: Device.osVersion ?? "",
};

export function deviceLocale(): string {
  // Without a locale the whole chain gives undefined, hence "en"; a tag like "pt_BR" becomes
  // "pt-BR".
  return getLocales()[0]?.languageTag.replaceAll("_", "-") ?? "en";
}

export function deviceCountry(): string {
  // A locale may have no region, which gives an empty text.
  return getLocales()[0]?.regionCode ?? "";
}

/** Whether the window has room for what a tablet shows side by side; in a split view it can be narrow. */
export const isTablet = (): boolean => isTabletDevice && getWindowSize().width >= NARROWEST_TABLET;
