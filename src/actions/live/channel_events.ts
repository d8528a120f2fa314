/*
 * Turns live events about channels, memberships and teams into steps: records for the store, and
 * operations that reload, recount, switch the channel or clear notifications. A handler dispatches
 * nothing itself; it returns a list whose order counts, since the steps are started one after
 * another. It gets the state from before its own records are stored, so the team and type of a
 * channel can still be looked up there although the first step may remove the channel. Being taken
 * out of a channel arrives by two kinds of event, and both go through `loseChannel`.
 */
import { selectLandingChannel } from "@/actions/channels/channel_changes";
import { getChannelStats, takeBackLeaving } from "@/actions/channels/channel_members";
import { readCurrentChannel } from "@/actions/channels/channel_view";
import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import { askAgainAfterLoads, getChannelAndMyMember, recountTeam } from "@/actions/channels/late_counts";
import { followReading } from "@/actions/channels/read_marks";
import { isSeenToEnd } from "@/actions/channels/sight";
import { type EventHandler, emit, read, type Step } from "@/actions/live/event_handler";
import { withRetries } from "@/actions/live/with_retries";
import { getMyTeamMembers, getMyTeamUnreads, getTeam } from "@/actions/teams/teams";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { General } from "@/model/constants/general";
import { clearChannelNotifications } from "@/platform/notifications/channel_notifications";
import {
  getAllChannels,
  getCurrentChannelId,
  getCurrentTeamId,
  getCurrentUserId,
  getTeams,
} from "@/selectors/common";
import { showsArchivedChannels } from "@/selectors/general";
import { ChannelTypes } from "@/state/action_types/channels";
import { TeamTypes } from "@/state/action_types/teams";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

export const loadChannel = (channelId = "") => withRetries(getChannelAndMyMember(channelId));

/**
 * Gives no step for an empty id or a channel that the state already holds, so a repeated event
 * asks for nothing.
 */
export const loadNewChannel = (state: StoreState, channelId = ""): Step[] =>
  channelId && !getAllChannels(state)[channelId] ? [loadChannel(channelId)] : [];

/**
 * The team is read when the step is built: listeners hear of the one that was current when the
 * event arrived.
 */
const switchToDefaultChannel = (state: StoreState) =>
  emit("switch_to_default_channel", getCurrentTeamId(state));

const loadMyChannels = (state: StoreState) => withRetries(fetchMyChannelsAndMembers(getCurrentTeamId(state)));

const clearNotifications =
  (channelId: string): Operation<Promise<void>> =>
  () =>
    clearChannelNotifications(channelId);

/** The user has been taken out of a channel, which may just be loading. */
function loseChannel(state: StoreState, id = ""): Step[] {
  // A channel that isn't held yet is taken for a private one without a team. The leaving has to be
  // recorded even then: as news it is laid over the answer of a load under way, which may still
  // bring the membership.
  const { team_id, type } = getAllChannels(state)[id] ?? { type: General.PRIVATE_CHANNEL };
  return [
    { type: ChannelTypes.LEAVE_CHANNEL, data: { id, user_id: getCurrentUserId(state), team_id, type } },
    ...(id === getCurrentChannelId(state) ? [switchToDefaultChannel(state)] : []),
    clearNotifications(id),
  ];
}

/**
 * Takes an archived channel out of sight. For another team than the current one nothing is stored:
 * the team is recounted and the notifications go.
 */
export const receiveDeletedChannel: EventHandler = ({ data, broadcast }, state) => {
  const { channel_id: id = "", team_id, delete_at: deleteAt } = data;
  if (broadcast.team_id !== getCurrentTeamId(state)) {
    return [recountTeam(broadcast.team_id), clearNotifications(id)];
  }
  const viewArchivedChannels = showsArchivedChannels(state);
  // With archived channels shown, the user may stay in the channel that was just archived.
  // Otherwise the landing channel is selected first, before the record of the deletion is stored.
  const isLost = id === getCurrentChannelId(state) && !viewArchivedChannels;
  return [
    ...(isLost ? [...selectLandingChannel(state), switchToDefaultChannel(state)] : []),
    {
      type: ChannelTypes.RECEIVED_CHANNEL_DELETED,
      data: { id, team_id, deleteAt, viewArchivedChannels },
    },
    loadMyChannels(state),
    clearNotifications(id),
  ];
};

/**
 * The event brings only the id, so a copy of the held channel gets the new type and the object in
 * the state stays untouched. For a channel that isn't held there is nothing to copy, and the
 * asking is put off until the step runs.
 */
export const receiveConvertedChannel: EventHandler = ({ data }, state) => {
  const channel = getAllChannels(state)[data.channel_id ?? ""];
  const converted = channel && { ...channel, type: General.PRIVATE_CHANNEL };
  return converted
    ? [{ type: ChannelTypes.RECEIVED_CHANNEL, data: converted }]
    : [() => askAgainAfterLoads(data.channel_id ?? "")];
};

/**
 * Follows the user's own reading. That of anybody else gives no steps, nor does one of a channel
 * that is already seen to its end here.
 */
export const receiveReading: EventHandler = ({ data: { channel_id = "" }, broadcast }, state) => {
  const isMine = broadcast.user_activity === getCurrentUserId(state);
  const { team_id = "" } = getAllChannels(state)[channel_id] ?? {};
  return isMine && !isSeenToEnd(state, channel_id)
    ? [followReading(channel_id), recountTeam(team_id), clearNotifications(channel_id)]
    : [];
};

/**
 * The membership is stored first, so that the recount and the reading after it start from the new
 * one. If the channel isn't held it is loaded too, and its team is still unknown to the recount.
 */
export const receiveMembership: EventHandler = (event, state) => {
  const member = read(event, "channelMember");
  const channel = getAllChannels(state)[member.channel_id];
  return [
    { type: ChannelTypes.RECEIVED_MY_CHANNEL_MEMBER, data: member },
    ...(channel ? [] : [loadChannel(member.channel_id)]),
    // Muted channels count for nothing, and the server may not know yet what has just been read.
    recountTeam(channel?.team_id),
    readCurrentChannel(),
  ];
};

/**
 * Here the channel stands in `broadcast`, the person and the team in `data`. The new member is
 * recorded for whichever channel it is, but the channel is loaded only if the user was added, and
 * in the current team.
 */
export const receiveUserAdded: EventHandler = ({ data, broadcast }, state) => {
  const { channel_id = "" } = broadcast;
  const { user_id = "", team_id } = data;
  const isMe = user_id === getCurrentUserId(state) && team_id === getCurrentTeamId(state);
  // The leaving is taken back before the channel is loaded: a question to the server starts out
  // with the news in the outbox, and a leaving among them could be laid over the answer.
  return [
    { type: ChannelTypes.CHANNEL_MEMBER_ADDED, data: { channel_id, user_id } },
    ...(channel_id === getCurrentChannelId(state) ? [getChannelStats(channel_id)] : []),
    ...(isMe ? [takeBackLeaving(channel_id), loadChannel(channel_id)] : []),
  ];
};

export const receiveUserRemoved: EventHandler = ({ data, broadcast }, state) => {
  const { channel_id = "", user_id = "" } = data;
  const removed: Step = {
    type: ChannelTypes.CHANNEL_MEMBER_REMOVED,
    data: { channel_id: broadcast.channel_id ?? "", user_id },
  };
  const teamId = getCurrentTeamId(state);
  // It is `broadcast.user_id` that tells whether the user was removed, not the `user_id` in
  // `data`.
  if (broadcast.user_id === getCurrentUserId(state) && teamId) {
    // The team is looked up while the channel is still in the state, but the recount starts only
    // after the leaving is stored.
    const recount = recountTeam(getAllChannels(state)[channel_id]?.team_id);
    return [removed, ...loseChannel(state, channel_id), recount, loadMyChannels(state)];
  }
  return channel_id === getCurrentChannelId(state) ? [removed, getChannelStats(channel_id)] : [removed];
};

/**
 * Serves two cases, told apart by `remover_id`. Without it the user has joined a team, whose data,
 * memberships and unread counts are fetched; with it the user was taken out of a channel.
 */
export const receiveAddedToTeam: EventHandler = (
  { data: { team_id = "", channel_id = "", remover_id } },
  state,
) => {
  if (!remover_id) {
    return [withRetries(getTeam(team_id)), withRetries(getMyTeamMembers()), withRetries(getMyTeamUnreads())];
  }
  // A channel that isn't held has no team, so it doesn't match the current one and gives no steps.
  const isHere = getAllChannels(state)[channel_id]?.team_id === getCurrentTeamId(state);
  return isHere ? [...loseChannel(state, channel_id), loadMyChannels(state)] : [];
};

/** The user is no longer a member of the team. */
export function loseTeam(id: string): Operation {
  return (dispatch, getState) => {
    // Read once, before the record is dispatched: the comparison below needs the team that was
    // current before the leaving.
    const state = getState();
    // Even for an unknown team the record carries the id, by which `repeat` in late_answers.ts
    // checks whether the membership has come back.
    dispatch({ type: TeamTypes.LEAVE_TEAM, data: getTeams(state)[id] ?? { id } });
    // Whoever listens looks for another team.
    if (id === getCurrentTeamId(state)) {
      AppEventEmitter.emit("leave_team");
    }
  };
}
