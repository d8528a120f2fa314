import * as Application from "expo-application";
import * as Device from "expo-device";
import { getLocales } from "expo-localization";

import type { DeviceInfo } from "./types/device_info";

const appVersion = Application.nativeApplicationVersion ?? "";

export const deviceInfo: DeviceInfo = {
  appVersion,
  buildNumber: Application.nativeBuildVersion ?? "",
  bundleId: Application.applicationId ?? "",
  userAgent: `Velmora/${appVersion} (Android ${Device.osVersion}; ${Device.modelName})`,
  apiLevel: Device.platformApiLevel ?? 0,
  brand: Device.brand ?? "",
  deviceId: Device.modelId ?? Device.designName ?? "",
  deviceType: isTablet() ? "Tablet" : "Handset",
  uniqueId: Application.getAndroidId(),
  isEmulator: !Device.isDevice,
  manufacturer: Device.manufacturer ?? "",
  maxMemory: Device.totalMemory ?? 0,
  model: Device.modelName ?? "",
  systemName: Device.osName ?? "",
  systemVersion: Device.osVersion ?? "",
};

export function deviceLocale(): string {
  return getLocales()[0]?.languageTag.replaceAll("_", "-") ?? "en";
}

export function deviceCountry(): string {
  return getLocales()[0]?.regionCode ?? "";
}

export function isTablet(): boolean {
  return Device.deviceType === Device.DeviceType.TABLET;
}
