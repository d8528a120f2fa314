import { markChannelViewedAndRead } from "@/actions/channels/channel_view";
import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import { loadProfilesForDirect } from "@/actions/channels/conversation_visibility";
import { addUpTeam } from "@/actions/channels/late_counts";
import type { AsyncOperation } from "@/actions/conventions";
import { handleEvent, loseTeam } from "@/actions/live/live_events";
import { checkForModifiedUsers, getMe, getStatusesByIds } from "@/actions/people/users";
import { getLiveConnection, reloadPosts } from "@/actions/posts/channel_posts";
import { getMyPreferences } from "@/actions/session/preferences";
import { getMyTeamMembers, getMyTeamUnreads } from "@/actions/teams/teams";
import { Vadivi4 } from "@/client/vadivi4";
import { EventSocketClient } from "@/client/websocket_client";
import { getWebSocketUrl } from "@/client/websocket_url";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { isUnreadChannel } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import { getAppState } from "@/platform/device/app_state";
import { socketPlatform } from "@/platform/device/socket_platform";
import type { WebSocketConnector, WebSocketOptions } from "@/platform/network/web_socket";
import { getCurrentChannelStats } from "@/selectors/channels";
import {
  getAllChannels,
  getCurrentChannelId,
  getCurrentTeamId,
  getCurrentUserId,
  getMyChannelMemberships,
  getTeamMemberships,
} from "@/selectors/common";
import { getConnection } from "@/selectors/device";
import { getConfig } from "@/selectors/general";
import { getVisibleTeammate } from "@/selectors/preferences";
import { GeneralTypes } from "@/state/action_types/general";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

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
    EventSocketClient.setCloseCallback((error) =>
      dispatch({ type: GeneralTypes.WEBSOCKET_FAILURE, error, timestamp: Date.now() }),
    );
    EventSocketClient.setEventCallback((event) => {
      if (start) {
        dispatch(start(Date.now()));
      }
      start = undefined;
      dispatch(handleEvent(event));
    });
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

/** Posts that came while nobody listened. */
function reloadCurrentPosts(): Operation {
  return (dispatch, getState) => {
    const channelId = getCurrentChannelId(getState());
    if (channelId) {
      dispatch(reloadPosts(channelId));
    }
  };
}

/** The last connection may have died long before anybody noticed. */
const reloadPeople = ({ websocket }: StoreState) => insist(checkForModifiedUsers(websocket.lastConnectAt));

export function doFirstConnect(time: number): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const teamId = getCurrentTeamId(state);
    if (state.websocket.lastConnectAt > 0) {
      dispatch(reloadPeople(state));
    }
    // Both were loaded before the connection stood.
    if (teamId) {
      dispatch(reloadCounts(teamId));
    }
    dispatch(reloadCurrentPosts());
    dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: time });
  };
}

const PAUSES_MS = [0, 2000, 10_000, 60_000];

/** Asks again when a request fails: what isn't learnt now is missing until the next connection. */
function insist<Data>(action: AsyncOperation<Data>): AsyncOperation<Data> {
  return async (dispatch, getState) => {
    let result = await dispatch(action);
    const connection = getLiveConnection(getState());
    for (const pause of PAUSES_MS) {
      if (!result.error) {
        break;
      }
      await new Promise((resolve) => setTimeout(resolve, pause));
      if (!connection || getLiveConnection(getState()) !== connection) {
        break;
      }
      result = await dispatch(action);
    }
    return result;
  };
}

/** The user may have been taken out of the channel on screen. */
function reloadChannels(teamId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const channelId = getCurrentChannelId(getState());
    const { data } = await dispatch(insist(fetchMyChannelsAndMembers(teamId)));
    if (!data) {
      return;
    }
    dispatch(loadProfilesForDirect());
    const isGone = !data.members.some((member) => member.channel_id === channelId);
    if (isGone && channelId && getCurrentChannelId(getState()) === channelId) {
      AppEventEmitter.emit(General.SWITCH_TO_DEFAULT_CHANNEL, teamId);
    }
  };
}

/** The two answers may differ by what has happened between them. */
function reloadCounts(teamId: string): Operation<Promise<void>> {
  return async (dispatch) => {
    await Promise.all([dispatch(reloadChannels(teamId)), dispatch(insist(getMyTeamUnreads()))]);
    dispatch(addUpTeam(teamId));
    dispatch(readCurrentChannel());
  };
}

/** What has come into it unheard is on screen by now. */
function readCurrentChannel(): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const channel = getAllChannels(state)[getCurrentChannelId(state)];
    if (channel && isUnreadChannel(getMyChannelMemberships(state), channel) && getAppState() === "active") {
      dispatch(markChannelViewedAndRead(channel.id));
    }
  };
}

/** The user may have been taken out of the team on screen. */
function reloadMemberships(teamId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const { data } = await dispatch(insist(getMyTeamMembers()));
    if (data && !getTeamMemberships(getState())[teamId]) {
      dispatch(loseTeam(teamId));
    }
  };
}

/** Makes up for the events that were missed. */
export function doReconnect(time: number): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const teamId = getCurrentTeamId(state);
    if (teamId) {
      dispatch(getStatusesByIds([getCurrentUserId(state), ...getVisibleTeammate(state)]));
      dispatch(reloadCounts(teamId));
      dispatch(reloadCurrentPosts());
      dispatch(reloadMemberships(teamId));
    }
    dispatch(reloadPeople(state));
    // The user may have been busy on another device.
    dispatch(insist(getMe()));
    dispatch(insist(getMyPreferences()));
    dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: time });
  };
}
