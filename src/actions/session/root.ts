import { handleSelectChannel } from "@/actions/channels/channel_view";
import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import type { AsyncOperation } from "@/actions/conventions";
import { receivedNewPost } from "@/actions/posts/post_records";
import { getClientConfig, loadRetentionPolicy } from "@/actions/session/general";
import { getMyTeamMembers, getMyTeams, selectTeam } from "@/actions/teams/teams";
import { recordTime } from "@/client/analytics";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import type { ServerConfig } from "@/model/types/general";
import type { PostRecord } from "@/model/types/posts";
import {
  getAllChannels,
  getCurrentTeamId,
  getCurrentUserId,
  getTeamMemberships,
  getTeams,
} from "@/selectors/common";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord, Operation } from "@/state/types/actions";
import type { LoadTimeCounter } from "@/utils/load_time_counters";

export function startDataCleanup(): Operation {
  return (dispatch, getState) => {
    dispatch({ type: ViewActionTypes.DATA_CLEANUP, payload: getState() });
  };
}

/** Resolves to an empty configuration when the server gives none. */
export function loadServerConfig(): Operation<Promise<{ config: ServerConfig }>> {
  return async (dispatch, getState) => {
    const isSignedIn = Boolean(getCurrentUserId(getState()));
    const { data: config = {} } = await dispatch(getClientConfig());
    if (isSignedIn) {
      dispatch(loadRetentionPolicy(config));
    }
    return { config };
  };
}

interface NotifiedPlace {
  data?: { channel_id?: string; team_id?: string };
}

/** Opens the channel of a notification, which may lie in a team or a channel that the user has joined elsewhere. */
export function loadFromPushNotification(
  { data = {} }: NotifiedPlace,
  isOpenedOutside = false,
): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const session = Vadivi4.sessionSignal;
    const state = getState();
    const { channel_id: channelId = "" } = data;
    const teamId = data.team_id || getCurrentTeamId(state);
    const loads: Promise<unknown>[] = [];
    if (teamId && !(getTeams(state)[teamId] && getTeamMemberships(state)[teamId])) {
      loads.push(dispatch(getMyTeams()), dispatch(getMyTeamMembers()));
    }
    if (channelId && !getAllChannels(state)[channelId]) {
      loads.push(dispatch(fetchMyChannelsAndMembers(teamId)));
    }
    await Promise.all(loads);
    if (session.aborted) {
      return;
    }
    if (teamId !== getCurrentTeamId(getState())) {
      await dispatch(selectTeam({ id: teamId }));
    }
    await dispatch(handleSelectChannel(channelId, isOpenedOutside));
  };
}

/** Makes the app start afresh; the user stays signed in. */
export const purgeOfflineStore = () => ({ type: General.OFFLINE_STORE_PURGE });

/** Sends what was typed into a notification. It takes no way through the queue, as no screen may be there to show it. */
export function createPostForNotificationReply(post: Partial<PostRecord>): AsyncOperation<PostRecord> {
  return async (dispatch) => {
    const time = Date.now();
    const pending_post_id = post.pending_post_id || `${post.user_id}:${time}`;
    try {
      const data = await Vadivi4.createPost({ ...post, pending_post_id, update_at: time, create_at: 0 });
      dispatch(receivedNewPost(data));
      return { data };
    } catch (thrown) {
      return { error: thrown instanceof Error ? thrown : new Error(String(thrown)) };
    }
  };
}

/** Reports how long the user has waited for a screen, where such times are reported. */
export function recordLoadTime(screenName: string, counter: LoadTimeCounter): Operation {
  return (_dispatch, getState) => recordTime(screenName, counter, getCurrentUserId(getState()));
}

/** A link for the channel screen to follow; the empty text when there is none. */
export function setDeepLinkURL(url: string): ActionRecord {
  return { type: ViewActionTypes.SET_DEEP_LINK_URL, url };
}

/** Remembers when the app has last looked for a newer version of itself. */
export const setLastUpgradeCheck = () => ({ type: ViewActionTypes.SET_LAST_UPGRADE_CHECK });
