/*
 * Builds the records that tell the store about the device's network, size, orientation and type.
 * Apart from connection, which dispatches for itself, the functions return plain records, so the
 * store stays as it is until the caller dispatches them.
 */
import type { Orientation } from "@/model/types/device";
import { DeviceActionTypes } from "@/state/action_types/device";
import { OFFLINE_STATUS_CHANGED } from "@/state/action_types/outbox";
import type { ActionRecord, Operation } from "@/state/types/actions";

/** Tells the queue of unsent changes whether it may send. */
export function networkStatusChangedAction(online: boolean): ActionRecord<typeof OFFLINE_STATUS_CHANGED> {
  return { type: OFFLINE_STATUS_CHANGED, payload: { online } };
}

export function connection(isOnline: boolean): Operation<Promise<void>> {
  return async (dispatch) => {
    // The same flag goes out under two types, one for the queue of unsent changes and one for the
    // device's own state; with either left out, the two could disagree about the network.
    dispatch(networkStatusChangedAction(isOnline));
    dispatch({ type: DeviceActionTypes.CONNECTION_CHANGED, data: isOnline });
  };
}

export function setDeviceDimensions(height: number, width: number): ActionRecord {
  return {
    type: DeviceActionTypes.DEVICE_DIMENSIONS_CHANGED,
    data: { deviceHeight: height, deviceWidth: width },
  };
}

export function setDeviceOrientation(orientation: Orientation): ActionRecord {
  return { type: DeviceActionTypes.DEVICE_ORIENTATION_CHANGED, data: orientation };
}

/** Whether there is room for what a tablet shows side by side. */
export function setDeviceAsTablet(isTablet: boolean): ActionRecord {
  return { type: DeviceActionTypes.DEVICE_TYPE_CHANGED, data: isTablet };
}
