import { selectChannel } from "@/actions/channels/channel_changes";
import { joinChannel, leaveChannel as leaveMembership } from "@/actions/channels/channel_members";
import {
  fetchMyChannelsAndMembers,
  getChannelAndMyMember,
  getChannelByNameAndTeamName,
} from "@/actions/channels/channels";
import {
  toggleDMChannel,
  toggleGMChannel,
  toggleOMChannel,
} from "@/actions/channels/conversation_visibility";
import { markChannelViewedAndRead } from "@/actions/channels/read_marks";
import type { AsyncOperation, RefusalHandler } from "@/actions/conventions";
import { loadPostsIfNecessaryWithRetry, type PostLoad } from "@/actions/posts/channel_posts";
import { selectTeam } from "@/actions/teams/teams";
import {
  getUserIdFromChannelName,
  isGroupChannel,
  isOutsideChannel,
  isUnreadChannel,
} from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import { Preferences } from "@/model/constants/preferences";
import type { ChannelRecord, ChannelType } from "@/model/types/channels";
import { getAppState } from "@/platform/device/app_state";
import {
  getChannel,
  getChannelsNameMapInTeam,
  getMyChannelMember,
  getRedirectChannelNameForTeam,
} from "@/selectors/channels";
import {
  getCurrentChannelId,
  getCurrentTeamId,
  getCurrentUserId,
  getMyChannelMemberships,
} from "@/selectors/common";
import { get } from "@/selectors/preferences";
import { getCurrentTeam, getTeamByName } from "@/selectors/teams";
import { ViewActionTypes } from "@/state/action_types/views";
import { batchActions } from "@/state/batch_actions";
import type { ActionRecord, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { Telemetry } from "@/utils/telemetry";

export function setChannelLoading(loading = true): ActionRecord {
  if (loading) {
    Telemetry.start(["channel:loading"]);
  } else {
    Telemetry.end(["channel:loading"]);
  }
  return { type: ViewActionTypes.SET_CHANNEL_LOADER, loading };
}

export const setChannelDisplayName = (displayName: string): ActionRecord => ({
  type: ViewActionTypes.SET_CHANNEL_DISPLAY_NAME,
  displayName,
});

/** The user sees what has come into the channel on screen, though no new post has told of it. */
export function readCurrentChannel(): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const channel = getChannel(state, getCurrentChannelId(state));
    if (channel && isUnreadChannel(getMyChannelMemberships(state), channel) && getAppState() === "active") {
      dispatch(markChannelViewedAndRead(channel.id));
    }
  };
}

/** The line of new posts stands before what has come since the user last saw the channel. */
const markNewPosts = (state: StoreState, channel: ChannelRecord): ActionRecord => ({
  type: ViewActionTypes.SELECT_CHANNEL_WITH_MEMBER,
  data: channel.id,
  channel,
  member: getMyChannelMember(state, channel.id) ?? undefined,
});

/** Shows the channel at once with what is held of it; its news come in behind. */
function switchChannel(
  channel: ChannelRecord,
  fromPushNotification: boolean,
  startedLoad?: PostLoad,
): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const previousId = getCurrentChannelId(state);
    const { id, display_name } = channel;
    // At the start the channel that a link or the last session has shown is chosen once more, when the team is there.
    const isShown = previousId === id && state.views.channel.lastChannelViewTime[id] !== undefined;
    // A notification loads the posts itself.
    if (!fromPushNotification) {
      dispatch(loadPostsIfNecessaryWithRetry(id, startedLoad));
    }
    dispatch(
      batchActions([
        selectChannel(id),
        setChannelDisplayName(display_name),
        { type: ViewActionTypes.SET_INITIAL_POST_VISIBILITY, data: id },
        setChannelLoading(false),
        { type: ViewActionTypes.SET_LAST_CHANNEL_FOR_TEAM, teamId: getCurrentTeamId(state), channelId: id },
        ...(isShown && !fromPushNotification ? [] : [markNewPosts(state, channel)]),
      ]),
    );
    // A page that was opened behind another one is read when the user comes to it.
    if (getAppState() === "active") {
      const isLeft = !fromPushNotification && previousId !== id;
      dispatch(markChannelViewedAndRead(id, isLeft ? previousId : undefined));
    }
  };
}

export function handleSelectChannel(
  channelId: string,
  fromPushNotification = false,
  startedLoad?: PostLoad,
): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const previousId = getCurrentChannelId(getState());
    if (channelId && !getChannel(getState(), channelId)) {
      await dispatch(getChannelAndMyMember(channelId));
    }
    const channel = getChannel(getState(), channelId);
    // While an unknown channel was loading, the user may have gone elsewhere.
    if (channel && getCurrentChannelId(getState()) === previousId) {
      dispatch(switchChannel(channel, fromPushNotification, startedLoad));
    }
  };
}

/** In a link, other things may follow a name. */
const readName = (text: string) => text.split(/[/?#]/, 1).join();

/**
 * Opens a channel of any team, unless the user leaves the present one meanwhile. One that the user isn't in is joined,
 * or nothing could be written in it.
 */
export function visitChannel(channel: ChannelRecord, presentId?: string): AsyncOperation<ChannelRecord> {
  return async (dispatch, getState) => {
    const { id, team_id: teamId } = channel;
    const fromId = presentId ?? getCurrentChannelId(getState());
    const isMember = () => getMyChannelMember(getState(), id) !== null;
    // Of a team that hasn't been open yet the user's channels are unknown.
    if (!isMember()) {
      await dispatch(fetchMyChannelsAndMembers(teamId));
    }
    if (!isMember()) {
      const { error } = await dispatch(joinChannel(getCurrentUserId(getState()), teamId, id));
      if (error) {
        return { error };
      }
    }
    if (getCurrentChannelId(getState()) !== fromId) {
      return { data: channel };
    }
    // Conversations belong to no team.
    if (teamId && teamId !== getCurrentTeamId(getState())) {
      dispatch(selectTeam({ id: teamId }));
    }
    if (id !== getCurrentChannelId(getState())) {
      await dispatch(handleSelectChannel(id));
    }
    return { data: channel };
  };
}

/** Follows a link. */
export function handleSelectChannelByName(channelName: string, teamName = ""): AsyncOperation<ChannelRecord> {
  return async (dispatch, getState) => {
    const presentId = getCurrentChannelId(getState());
    const wantedTeamName = readName(teamName) || (getCurrentTeam(getState())?.name ?? "");
    const found = await dispatch(getChannelByNameAndTeamName(wantedTeamName, readName(channelName)));
    return found.data ? dispatch(visitChannel(found.data, presentId)) : found;
  };
}

const SHOW_CATEGORIES: Partial<Record<ChannelType, string>> = {
  [General.DM_CHANNEL]: Preferences.CATEGORY_DIRECT_CHANNEL_SHOW,
  [General.GM_CHANNEL]: Preferences.CATEGORY_GROUP_CHANNEL_SHOW,
  [General.OUTSIDE_CHANNEL]: Preferences.CATEGORY_OUTSIDE_CHANNEL_SHOW,
};

const getOtherUserId = (state: StoreState, channel: ChannelRecord) =>
  getUserIdFromChannelName(getCurrentUserId(state), channel.name);

/** Whether the user has opened the conversation and not closed it; the sidebar may still hide it for lack of use. */
function isOpenConversation(state: StoreState, channel: ChannelRecord): boolean {
  const category = SHOW_CATEGORIES[channel.type];
  const name = isGroupChannel(channel) ? channel.id : getOtherUserId(state, channel);
  return category !== undefined && get(state, category, name) === "true";
}

/** One of the channels last seen in the team, if it can still be shown there. */
function getRecentChannel(state: StoreState, teamId: string, position: number): ChannelRecord | undefined {
  const channelId = state.views.team.lastChannelForTeam[teamId]?.[position] ?? "";
  const channel = getMyChannelMember(state, channelId) ? getChannel(state, channelId) : undefined;
  return channel && (channel.team_id === teamId || isOpenConversation(state, channel)) ? channel : undefined;
}

export function selectDefaultChannel(teamId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    const channels = getChannelsNameMapInTeam(state, teamId);
    const channel =
      channels[getRedirectChannelNameForTeam(state, teamId)] ??
      Object.values(channels).find(({ id }) => getMyChannelMember(state, id));
    if (channel) {
      await dispatch(handleSelectChannel(channel.id));
    } else {
      // What is open belongs to another team.
      dispatch(selectChannel(""));
    }
  };
}

export function selectInitialChannel(teamId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const channel = getRecentChannel(getState(), teamId, 0);
    await dispatch(channel ? handleSelectChannel(channel.id) : selectDefaultChannel(teamId));
  };
}

/** Goes back to where the user was before a channel that is no more. */
export function selectPenultimateChannel(teamId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const channel = getRecentChannel(getState(), teamId, 1);
    if (channel?.delete_at === 0 && !isOutsideChannel(channel)) {
      dispatch(setChannelLoading());
      await dispatch(handleSelectChannel(channel.id));
    } else {
      await dispatch(selectDefaultChannel(teamId));
    }
  };
}

export const loadChannelsIfNecessary = fetchMyChannelsAndMembers;

/** For links into another team of the user's. */
export function loadChannelsByTeamName(teamName: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const team = getTeamByName(getState(), teamName);
    if (team && team.id !== getCurrentTeamId(getState())) {
      await dispatch(fetchMyChannelsAndMembers(team.id));
    }
  };
}

export function leaveChannel(
  channel: ChannelRecord,
  reset = false,
  onRefused?: RefusalHandler,
): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    const teamId = getCurrentTeamId(state);
    dispatch({ type: ViewActionTypes.REMOVE_LAST_CHANNEL_FOR_TEAM, data: { teamId, channelId: channel.id } });
    if (reset || channel.id === getCurrentChannelId(state)) {
      await dispatch(selectDefaultChannel(teamId));
    }
    await dispatch(leaveMembership(channel.id, onRefused));
  };
}

/** Hides a conversation, which goes on when somebody writes. */
const closeConversation =
  (hide: (channelId: string, otherUserId: string) => AsyncOperation) =>
  (channel: ChannelRecord): Operation<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    dispatch(hide(channel.id, getOtherUserId(state, channel)));
    if (channel.id === getCurrentChannelId(state)) {
      await dispatch(selectInitialChannel(getCurrentTeamId(state)));
    }
  };

export const closeDMChannel = closeConversation((id, otherId) => toggleDMChannel(otherId, "false", id));
export const closeOMChannel = closeConversation((id, otherId) => toggleOMChannel(otherId, "false", id));
export const closeGMChannel = closeConversation((id) => toggleGMChannel(id, "false"));
