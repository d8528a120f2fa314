/** With less, a list of channels would leave the channel beside it hardly as much room as on a phone. */
export const NARROWEST_TABLET = 700;

/** What cannot be known on a device is an empty text or 0. */
export interface DeviceInfo {
  appVersion: string;
  buildNumber: string;
  bundleId: string;
  userAgent: string;
  apiLevel: number;
  brand: string;
  deviceId: string;
  deviceType: string;
  uniqueId: string;
  isEmulator: boolean;
  manufacturer: string;
  maxMemory: number;
  model: string;
  systemName: string;
  systemVersion: string;
}
