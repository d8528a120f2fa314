/*
 * Records whether the websocket is connected and when that last changed, together with the time up
 * to which people are known. Only a real change of connection moves the timestamps.
 */
import type { WebsocketState } from "@/model/types/device";
import { GeneralTypes } from "@/state/action_types/general";
import { createReducer } from "@/state/reducers/create_reducer";

const NEVER_CONNECTED: WebsocketState = {
  connected: false,
  lastConnectAt: 0,
  lastDisconnectAt: 0,
  peopleKnownUntil: 0,
};

/**
 * Repeated failures keep the first time: closed at 100 and failing again at 200 leaves
 * lastDisconnectAt at 100.
 */
function disconnect(state: WebsocketState, { timestamp }: { timestamp: number }): WebsocketState {
  return state.connected ? { ...state, connected: false, lastDisconnectAt: timestamp } : state;
}

export const websocketReducer = createReducer(NEVER_CONNECTED, {
  [GeneralTypes.WEBSOCKET_SUCCESS]: (state, { timestamp }) =>
    state.connected ? state : { ...state, connected: true, lastConnectAt: timestamp },
  [GeneralTypes.WEBSOCKET_FAILURE]: disconnect,
  [GeneralTypes.WEBSOCKET_CLOSED]: disconnect,
  // Independent of the connection, and the new value simply replaces the old.
  [GeneralTypes.PEOPLE_KNOWN]: (state, { until }) => ({ ...state, peopleKnownUntil: until }),
});
