import type { AsyncOperation } from "@/actions/conventions";
import { handleEvent } from "@/actions/live/live_events";
import { doFirstConnect, doReconnect } from "@/actions/live/missed_events";
import { getMe } from "@/actions/people/users";
import { Vadivi4 } from "@/client/vadivi4";
import { EventSocketClient } from "@/client/websocket_client";
import { getWebSocketUrl } from "@/client/websocket_url";
import { socketPlatform } from "@/platform/device/socket_platform";
import type { WebSocketConnector, WebSocketOptions } from "@/platform/network/web_socket";
import { getCurrentChannelStats } from "@/selectors/channels";
import { getConnection } from "@/selectors/device";
import { getConfig } from "@/selectors/general";
import { GeneralTypes } from "@/state/action_types/general";
import type { Operation } from "@/state/types/actions";

/** Set when the app closes the connection for a while: the next one has to make up for it. */
let resynchronisesNext = false;
let lastTypingAt = 0;

/**
 * What to do once the server takes part in the connection. That is not when the socket opens: the events between
 * the two are missed.
 */
let start: ((time: number) => Operation) | undefined;

const disconnect = () => EventSocketClient.close();

/** Resolves once the socket is open. An attempt that fails is followed by others and never resolves. */
export function init(
  platform: string = socketPlatform,
  siteUrl = "",
  token = "",
  webSocketConnector?: WebSocketConnector,
  options: WebSocketOptions = {},
): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const connectionUrl = getWebSocketUrl(getConfig(getState()), platform, siteUrl);
    // Events of an ended session must not reach the next one.
    Vadivi4.sessionSignal.addEventListener("abort", disconnect);
    EventSocketClient.setConnectingCallback(() => dispatch({ type: GeneralTypes.WEBSOCKET_REQUEST }));
    EventSocketClient.setFirstConnectCallback(() => {
      start = resynchronisesNext ? doReconnect : doFirstConnect;
      resynchronisesNext = false;
    });
    EventSocketClient.setReconnectCallback(() => {
      start = doReconnect;
    });
    EventSocketClient.setCloseCallback((error) => {
      dispatch({ type: GeneralTypes.WEBSOCKET_FAILURE, error, timestamp: Date.now() });
      if (start) {
        // It opened, and the server took no part: perhaps the session has ended, which any request brings to light.
        dispatch(getMe());
      }
      start = undefined;
    });
    EventSocketClient.setEventCallback((event) => {
      if (start) {
        dispatch(start(Date.now()));
      }
      start = undefined;
      dispatch(handleEvent(event));
    });
    EventSocketClient.setSilenceCallback(() => EventSocketClient.getStatusesByIds([Vadivi4.userId]));
    const address = { connectionUrl, platform, webSocketConnector };
    await EventSocketClient.initialize(token || Vadivi4.getToken(), { ...address, ...options });
  };
}

/** With `reconnects`, the next connection brings the state up to date with what has happened until then. */
export function close(reconnects = false): Operation<Promise<void>> {
  return async (dispatch) => {
    resynchronisesNext = reconnects;
    disconnect();
    dispatch({ type: GeneralTypes.WEBSOCKET_CLOSED, timestamp: Date.now() });
  };
}

/** Tells the others in the channel, but not at each key. */
export function userTyping(channelId: string, parentId: string): AsyncOperation {
  return async (_dispatch, getState) => {
    const state = getState();
    const config = getConfig(state);
    const isConnected = getConnection(state);
    const memberCount = getCurrentChannelStats(state)?.member_count ?? 0;
    const now = Date.now();
    const isDue = now - lastTypingAt > Number(config.TimeBetweenUserTypingUpdatesMilliseconds);
    const isSmallChannel = memberCount < Number(config.MaxNotificationsPerChannel);
    if (isConnected && isDue && isSmallChannel && config.EnableUserTypingMessages === "true") {
      EventSocketClient.userTyping(channelId, parentId);
      lastTypingAt = now;
    }
    return { data: true };
  };
}
