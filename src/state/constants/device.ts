import { deviceInfo, isTablet } from "@/platform/device_info";
import { DeviceActionTypes } from "@/state/action_types/device";

export const DeviceTypes = {
  ...DeviceActionTypes,
  IS_TABLET: isTablet(),
  /** These models keep part of the screen for themselves. */
  IS_IPHONE_X: deviceInfo.model.includes("iPhone X"),
} as const;
