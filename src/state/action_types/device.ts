/*
 * Names plain records about the device, which `state/constants/device.ts` also spreads into its
 * own table.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const DeviceActionTypes = actionTypes({
  records: [
    "CONNECTION_CHANGED",
    "DEVICE_DIMENSIONS_CHANGED",
    "DEVICE_TYPE_CHANGED",
    "DEVICE_ORIENTATION_CHANGED",
    "STATUSBAR_HEIGHT_CHANGED",
  ],
});
