import { readCurrentChannel } from "@/actions/channels/channel_view";
import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import { loadProfilesForDirect } from "@/actions/channels/conversation_visibility";
import { addUpTeam, getChannelAndMyMember } from "@/actions/channels/late_counts";
import { whenAnswered } from "@/actions/late_answers";
import { loseTeam } from "@/actions/live/channel_events";
import { withRetries } from "@/actions/live/with_retries";
import { autoUpdateTimezone } from "@/actions/people/account";
import { reloadStatuses } from "@/actions/people/presence";
import { loadProfilesAndTeamMembersForDMSidebar } from "@/actions/people/sidebar_people";
import { checkForModifiedUsers, getMe } from "@/actions/people/users";
import { loadOpenedPosts, reloadPosts } from "@/actions/posts/channel_posts";
import { getMyPreferences } from "@/actions/session/preferences";
import { getRolesByNames } from "@/actions/session/roles";
import { getClientConfig } from "@/actions/session/server";
import { isChannelOpen, showTeam } from "@/actions/teams/first_channel";
import { getMyTeamMembers, getMyTeams, getMyTeamUnreads } from "@/actions/teams/teams";
import { isRefusal } from "@/client/client_error";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { isUnreadChannel } from "@/model/channels/channel_utils";
import { RequestStatus } from "@/model/constants/request_status";
import { getDeviceTimezone } from "@/model/time/time_zone";
import { clearChannelNotifications } from "@/platform/notifications/channel_notifications";
import { listDelivered } from "@/platform/notifications/local_notifications";
import {
  getAllChannels,
  getCurrentChannelId,
  getCurrentTeamId,
  getMyChannelMemberships,
  getTeamMemberships,
  getUsers,
} from "@/selectors/common";
import { isTimezoneEnabled } from "@/selectors/general";
import { GeneralTypes } from "@/state/action_types/general";
import type { Operation } from "@/state/types/actions";

/** Loads whoever has changed since this last went well, and those of whom a server doesn't say when they have changed. */
function reloadPeople(): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const since = getState().websocket.peopleKnownUntil;
    const held = getUsers(getState());
    const until = Object.values(held).reduce((latest, { update_at = 0 }) => Math.max(latest, update_at), 0);
    const answers = whenAnswered();
    const { error } = await dispatch(withRetries(checkForModifiedUsers(since)));
    if (!error) {
      dispatch({ type: GeneralTypes.PEOPLE_KNOWN, until });
    }
    // Some were on their way, as they were before the connection stood.
    await answers;
    const late = Object.keys(getUsers(getState())).filter((id) => !held[id]);
    if (late.length > 0) {
      dispatch(withRetries(checkForModifiedUsers(since, late)));
    }
  };
}

/** What a role allows is held over restarts, and its changes are told only to those who are connected. */
function reloadRoles(): Operation {
  return (dispatch, getState) => {
    const names = Object.keys(getState().entities.roles.roles);
    if (names.length > 0) {
      dispatch(withRetries(getRolesByNames(names)));
    }
  };
}

/** Where this device has last said that it is. One that lies at home has no say while its user travels. */
let toldZone = "";

/** The user may have changed themself on another device, or have come into another time zone with this one. */
function reloadMe(): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const { data } = await dispatch(withRetries(getMe()));
    if (data && isTimezoneEnabled(getState()) && toldZone !== getDeviceTimezone()) {
      toldZone = getDeviceTimezone();
      void dispatch(autoUpdateTimezone(toldZone));
    }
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

/** Whether nothing is unread in a channel, or it isn't the user's any more. Those of other teams have yet to be loaded. */
function hasNoNews(channelId: string): Operation<Promise<boolean>> {
  return async (dispatch, getState) => {
    const { team_id } = getAllChannels(getState())[channelId] ?? {};
    const isLoaded = team_id === "" || team_id === getCurrentTeamId(getState());
    const { error } = isLoaded ? {} : await dispatch(withRetries(getChannelAndMyMember(channelId)));
    if (error) {
      return isRefusal(error);
    }
    const channel = getAllChannels(getState())[channelId];
    return (
      !channel || channel.delete_at > 0 || !isUnreadChannel(getMyChannelMemberships(getState()), channel)
    );
  };
}

/** To be called once the channels are loaded: the user may have read on another device what is still shown here. */
function clearReadNotifications(): Operation<Promise<void>> {
  return async (dispatch) => {
    const shown = await listDelivered();
    for (const channelId of new Set(shown.flatMap(({ channel_id }) => channel_id ?? []))) {
      if (await dispatch(hasNoNews(channelId))) {
        await clearChannelNotifications(channelId);
      }
    }
  };
}

/** The user may have been taken out of the channel on screen. */
function reloadChannels(teamId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const channelId = getCurrentChannelId(getState());
    const { data } = await dispatch(withRetries(fetchMyChannelsAndMembers(teamId)));
    if (!data) {
      return;
    }
    const isGone = !getMyChannelMemberships(getState())[channelId];
    if (isGone && channelId && getCurrentChannelId(getState()) === channelId) {
      AppEventEmitter.emit("switch_to_default_channel", teamId);
    }
    dispatch(showTeam(teamId));
    dispatch(loadProfilesForDirect());
    void dispatch(clearReadNotifications());
  };
}

/** What the user has read in other teams while the server could not be told of it. */
function reloadReadElsewhere(teamId: string): Operation {
  return (dispatch, getState) => {
    const channels = getAllChannels(getState());
    for (const { channel_id, is_untold } of Object.values(getMyChannelMemberships(getState()))) {
      const isElsewhere = ![teamId, ""].includes(channels[channel_id]?.team_id ?? "");
      if (is_untold && isElsewhere) {
        dispatch(withRetries(getChannelAndMyMember(channel_id)));
      }
    }
  };
}

/** The two answers may differ by what has happened between them. */
function reloadCounts(teamId: string): Operation<Promise<void>> {
  return async (dispatch) => {
    dispatch(reloadReadElsewhere(teamId));
    await Promise.all([dispatch(reloadChannels(teamId)), dispatch(withRetries(getMyTeamUnreads()))]);
    dispatch(addUpTeam(teamId));
    dispatch(readCurrentChannel());
  };
}

/** The user may have been taken out of the team on screen. */
function reloadMemberships(teamId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const { data } = await dispatch(withRetries(getMyTeamMembers()));
    if (data && !getTeamMemberships(getState())[teamId]) {
      dispatch(loseTeam(teamId));
    }
  };
}

/** Whoever has just signed in has none from last time, and without them no conversations. */
function reloadPreferences(teamId: string): Operation<Promise<void>> {
  return async (dispatch) => {
    await dispatch(withRetries(getMyPreferences()));
    void dispatch(loadProfilesAndTeamMembersForDMSidebar(teamId));
  };
}

export function doFirstConnect(time: number): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const teamId = getCurrentTeamId(state);
    dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: time });
    // Whoever has just signed in is waiting for the channels.
    if (teamId) {
      dispatch(reloadCounts(teamId));
      dispatch(reloadMemberships(teamId));
    }
    dispatch(reloadPeople());
    if (state.websocket.lastConnectAt > 0) {
      dispatch(reloadStatuses());
      dispatch(reloadRoles());
    }
    // What was loaded before the connection stood may have changed since.
    void dispatch(reloadMe());
    const hasPreferences = state.requests.preferences.getMyPreferences.status !== RequestStatus.FAILURE;
    dispatch<unknown>(hasPreferences ? withRetries(getMyPreferences()) : reloadPreferences(teamId));
    // What comes into a channel that is yet to be opened is loaded then.
    if (isChannelOpen(state)) {
      dispatch(loadOpenedPosts(getCurrentChannelId(state)));
    }
  };
}

/** Makes up for the events that were missed. */
export function doReconnect(time: number): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const teamId = getCurrentTeamId(state);
    dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: time });
    if (teamId) {
      dispatch(reloadStatuses());
      dispatch(reloadCounts(teamId));
      dispatch(reloadCurrentPosts());
      dispatch(reloadMemberships(teamId));
      // The user may have been busy on another device, or been taken into another team.
      void dispatch(reloadMe());
      dispatch(withRetries(getMyPreferences()));
      dispatch(withRetries(getMyTeams()));
      dispatch(withRetries(getClientConfig()));
    }
    dispatch(reloadPeople());
    dispatch(reloadRoles());
  };
}
