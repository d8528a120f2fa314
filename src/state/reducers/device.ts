/*
 * Keeps what is known of the device, one small reducer for each value, joined into one slice. Most
 * handlers take the record's data as the new value, so that data must not be undefined:
 * combineReducers throws when a reducer returns undefined.
 */
import { combineReducers } from "redux";
import type { Dimension, Orientation } from "@/model/types/device";
import { getWindowSize } from "@/platform/views/window_size";
import { DeviceActionTypes } from "@/state/action_types/device";
import { createLastingReducer, createReducer } from "@/state/reducers/create_reducer";
import { withFields } from "@/state/reducers/records";

/**
 * Measured once, when the module loads; later sizes come only by record.
 */
const { height, width } = getWindowSize();
const sizeAtStart: Dimension = { deviceHeight: height, deviceWidth: width };

/**
 * Taken to be online until a record says otherwise, and again after a logout.
 */
const connection = createReducer(true, {
  [DeviceActionTypes.CONNECTION_CHANGED]: (_state, { data }) => data,
});

const dimension = createReducer(sizeAtStart, {
  [DeviceActionTypes.DEVICE_DIMENSIONS_CHANGED]: (state, { data }) => withFields(state, data),
});

const isTablet = createLastingReducer(false, {
  [DeviceActionTypes.DEVICE_TYPE_CHANGED]: (_state, { data }) => data,
});

const orientation = createLastingReducer<Orientation>("PORTRAIT", {
  [DeviceActionTypes.DEVICE_ORIENTATION_CHANGED]: (_state, { data }) => data,
});

const statusBarHeight = createLastingReducer(0, {
  [DeviceActionTypes.STATUSBAR_HEIGHT_CHANGED]: (_state, { data }) => data,
});

export const deviceReducer = combineReducers({
  connection,
  dimension,
  isTablet,
  orientation,
  statusBarHeight,
});
