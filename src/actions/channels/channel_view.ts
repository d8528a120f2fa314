import { selectChannel } from "@/actions/channels/channel_changes";
import { leaveChannel as leaveMembership } from "@/actions/channels/channel_members";
import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import {
  toggleDMChannel,
  toggleGMChannel,
  toggleOMChannel,
} from "@/actions/channels/conversation_visibility";
import { markChannelAsViewed, moveLine, readHeldPosts } from "@/actions/channels/read_marks";
import { endOpening, hasUnread, isSeenToEnd, noteOpening } from "@/actions/channels/sight";
import type { AsyncOperation, RefusalHandler } from "@/actions/conventions";
import { isWatched } from "@/actions/live/watched_messages";
import { isNewsAwaited, loadOpenedPosts } from "@/actions/posts/channel_posts";
import { getUserIdFromChannelName, isGroupChannel, isOutsideChannel } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import { Preferences } from "@/model/constants/preferences";
import type { ChannelRecord, ChannelType } from "@/model/types/channels";
import {
  getChannel,
  getChannelsNameMapInTeam,
  getMyChannelMember,
  getRedirectChannelNameForTeam,
} from "@/selectors/channels";
import { getCurrentChannelId, getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import { get } from "@/selectors/preferences";
import { getTeamByName } from "@/selectors/teams";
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

/** To be called when the user may have something unread before their eyes, of which no new post has told. */
export function readCurrentChannel(): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const channelId = getCurrentChannelId(state);
    if (hasUnread(state, channelId) && isSeenToEnd(state, channelId)) {
      dispatch(readHeldPosts(channelId));
      if (!isNewsAwaited(state, channelId)) {
        void dispatch(loadOpenedPosts(channelId));
      }
    }
  };
}

/** To be called when the user turns away from the app: what they have seen by then is not new when they come back. */
export function leaveCurrentChannel(): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const channelId = getCurrentChannelId(state);
    endOpening(channelId);
    if (isWatched(channelId) && !hasUnread(state, channelId)) {
      void dispatch(markChannelAsViewed(channelId));
      dispatch(moveLine(channelId, getMyChannelMember(getState(), channelId)?.last_viewed_at ?? 0));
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

/** Shows a channel at once with what is held of it; its news come in behind. */
export function handleSelectChannel(channelId: string, fromPushNotification = false): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const channel = getChannel(state, channelId);
    if (!channel) {
      return;
    }
    const previousId = getCurrentChannelId(state);
    // At the start the channel that a link or the last session has shown is chosen once more, when the team is there.
    const isShown =
      previousId === channelId && state.views.channel.lastChannelViewTime[channelId] !== undefined;
    if (previousId !== channelId) {
      // They may have come to its end in this moment.
      dispatch(readCurrentChannel());
    }
    dispatch(readHeldPosts(previousId));
    // A notification loads the posts itself.
    if (!fromPushNotification) {
      void dispatch(loadOpenedPosts(channelId));
    }
    dispatch(
      batchActions([
        selectChannel(channelId),
        { type: ViewActionTypes.SET_INITIAL_POST_VISIBILITY, data: channelId },
        setChannelLoading(false),
        { type: ViewActionTypes.SET_LAST_CHANNEL_FOR_TEAM, teamId: getCurrentTeamId(state), channelId },
        ...(isShown && !fromPushNotification ? [] : [markNewPosts(state, channel)]),
      ]),
    );
    noteOpening(channelId);
    dispatch(readHeldPosts(channelId));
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

export function selectDefaultChannel(teamId: string): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const channels = getChannelsNameMapInTeam(state, teamId);
    const channel =
      channels[getRedirectChannelNameForTeam(state, teamId)] ??
      Object.values(channels).find(({ id }) => getMyChannelMember(state, id));
    if (channel) {
      dispatch(handleSelectChannel(channel.id));
    } else {
      // What is open belongs to another team.
      dispatch(selectChannel(""));
    }
  };
}

export function selectInitialChannel(teamId: string): Operation {
  return (dispatch, getState) => {
    const channel = getRecentChannel(getState(), teamId, 0);
    dispatch(channel ? handleSelectChannel(channel.id) : selectDefaultChannel(teamId));
  };
}

/** Goes back to where the user was before a channel that is no more. */
export function selectPenultimateChannel(teamId: string): Operation {
  return (dispatch, getState) => {
    const channel = getRecentChannel(getState(), teamId, 1);
    const isFit = channel?.delete_at === 0 && !isOutsideChannel(channel);
    dispatch(isFit ? handleSelectChannel(channel.id) : selectDefaultChannel(teamId));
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
      dispatch(selectDefaultChannel(teamId));
    }
    await dispatch(leaveMembership(channel.id, onRefused));
  };
}

/** Hides a conversation, which goes on when somebody writes. */
const closeConversation =
  (hide: (channelId: string, otherUserId: string) => AsyncOperation) =>
  (channel: ChannelRecord): Operation =>
  (dispatch, getState) => {
    const state = getState();
    dispatch(hide(channel.id, getOtherUserId(state, channel)));
    if (channel.id === getCurrentChannelId(state)) {
      dispatch(selectInitialChannel(getCurrentTeamId(state)));
    }
  };

export const closeDMChannel = closeConversation((id, otherId) => toggleDMChannel(otherId, "false", id));
export const closeOMChannel = closeConversation((id, otherId) => toggleOMChannel(otherId, "false", id));
export const closeGMChannel = closeConversation((id) => toggleGMChannel(id, "false"));
