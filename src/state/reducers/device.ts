import { combineReducers } from "redux";
import { getWindowSize } from "@/platform/window_size";
import { UserTypes } from "@/state/action_types/users";
import { DeviceTypes } from "@/state/constants/device";
import { createReducer } from "@/state/reducers/create_reducer";
import { withFields } from "@/state/reducers/records";
import type { Dimension, Orientation } from "@/state/types/device";

const { height, width } = getWindowSize();
const sizeAtStart: Dimension = { deviceHeight: height, deviceWidth: width };

const connection = createReducer(true, {
  [DeviceTypes.CONNECTION_CHANGED]: (_state, { data }) => data,
  [UserTypes.LOGOUT_SUCCESS]: () => true,
});

const dimension = createReducer(sizeAtStart, {
  [DeviceTypes.DEVICE_DIMENSIONS_CHANGED]: (state, { data }) => withFields(state, data),
  [UserTypes.LOGOUT_SUCCESS]: () => sizeAtStart,
});

const isTablet = createReducer(false, {
  [DeviceTypes.DEVICE_TYPE_CHANGED]: (_state, { data }) => data,
});

const orientation = createReducer<Orientation>("PORTRAIT", {
  [DeviceTypes.DEVICE_ORIENTATION_CHANGED]: (_state, { data }) => data,
});

const statusBarHeight = createReducer(0, {
  [DeviceTypes.STATUSBAR_HEIGHT_CHANGED]: (_state, { data }) => data,
});

export const deviceReducer = combineReducers({
  connection,
  dimension,
  isTablet,
  orientation,
  statusBarHeight,
});
