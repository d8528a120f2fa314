import {
  askAgainAfterLoads,
  getChannelAndMyMember,
  recountTeam,
  tellReading,
} from "@/actions/channels/late_counts";
import { endOpening, getNewsTime, hasUnread, holdsNews, isSeenToEnd } from "@/actions/channels/sight";
import type { AsyncOperation } from "@/actions/conventions";
import { loadRolesOf } from "@/actions/session/roles";
import { countUnread, isChannelMuted } from "@/model/channels/channel_utils";
import type { ChannelMemberRecord } from "@/model/types/channels";
import { getAppState } from "@/platform/device/app_state";
import { getAllChannels, getCurrentUserId, getMyChannelMemberships } from "@/selectors/common";
import { getNewestPostOfOthers, getPostIdsInChannel } from "@/selectors/posts";
import { ChannelTypes } from "@/state/action_types/channels";
import { ViewActionTypes } from "@/state/action_types/views";
import { batchActions } from "@/state/batch_actions";
import type { ActionRecord, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/** Both may be the same channel, which must not count twice. */
const listIds = (channelId: string, prevChannelId?: string | null) => [
  ...new Set([channelId, prevChannelId ?? ""]),
];

/** By the server's clock, which tells the times of messages: that of the device may be wrong. */
function findViewTime(state: StoreState, { channel_id, last_viewed_at }: ChannelMemberRecord): number {
  const newest = getNewestPostOfOthers(state, getPostIdsInChannel(state, channel_id));
  return Math.max(last_viewed_at, getNewsTime(state, channel_id), newest?.create_at ?? 0);
}

/** Has the line of new posts stand after what was read until then. To be called when nobody has it before their eyes. */
export function moveLine(channelId: string, time: number): Operation {
  return (dispatch, getState) => {
    // Where there is none, the channel is yet to be opened.
    const lineTime = getState().views.channel.lastChannelViewTime[channelId] ?? time;
    if (time > lineTime) {
      dispatch({ type: ViewActionTypes.SEEN_UNTIL, channelId, time });
    }
  };
}

export function markChannelAsViewed(channelId: string, prevChannelId?: string | null): AsyncOperation {
  return async (dispatch, getState) => {
    const state = getState();
    const memberships = getMyChannelMemberships(state);
    const members = listIds(channelId, prevChannelId).flatMap((id) => memberships[id] ?? []);
    if (members.length > 0) {
      dispatch(loadRolesOf(members));
      dispatch(
        batchActions(
          members.map((member) => ({
            type: ChannelTypes.RECEIVED_LAST_VIEWED_AT,
            data: { channel_id: member.channel_id, last_viewed_at: findViewTime(state, member) },
          })),
        ),
      );
    }
    for (const member of members) {
      const time = findViewTime(state, member);
      // It has been read on another device.
      if (getAppState() !== "active" && time > member.last_viewed_at) {
        dispatch(moveLine(member.channel_id, time));
      }
    }
    return { data: true };
  };
}

export function markChannelViewedAndRead(
  channelId: string,
  previousChannelId?: string | null,
  markOnServer = true,
): Operation {
  return (dispatch) => {
    dispatch(markChannelAsRead(channelId, previousChannelId, markOnServer));
    dispatch(markChannelAsViewed(channelId, previousChannelId));
  };
}

/** Takes what is unread in the channels off their own counts and off those of their teams. */
export function markChannelAsRead(
  channelId: string,
  prevChannelId?: string | null,
  updateServer = true,
): AsyncOperation {
  return async (dispatch, getState) => {
    const ids = listIds(channelId, prevChannelId);
    const { channels, myMembers } = getState().entities.channels;
    const changes = ids.flatMap((id): ActionRecord[] => {
      const channel = channels[id];
      const member = myMembers[id];
      if (!channel || !member) {
        return [];
      }
      const teamId = channel.team_id;
      const unread = countUnread(channel, member);
      return [
        {
          type: ChannelTypes.DECREMENT_UNREAD_MSG_COUNT,
          // The team's own count leaves such a channel out.
          data: { teamId: isChannelMuted(member) ? "" : teamId, channelId: id, amount: unread },
        },
        {
          type: ChannelTypes.DECREMENT_UNREAD_MENTION_COUNT,
          data: { teamId, channelId: id, amount: member.mention_count },
        },
      ];
    });
    if (changes.length > 0) {
      dispatch(batchActions(changes));
    }
    if (updateServer) {
      dispatch(tellReading(channelId, prevChannelId ?? ""));
    } else {
      // The server knows of more than has been counted here, when something was missed.
      askAgainAfterLoads(channelId);
    }
    return { data: true };
  };
}

/**
 * What is held of the channel on screen has been read, with nothing left to count. The server hears of it later: it
 * would take for read all that it has, and there may be more than anybody has seen.
 */
export function readHeldPosts(channelId: string): Operation {
  return (dispatch, getState) => {
    const state = getState();
    if (!isSeenToEnd(state, channelId) || !holdsNews(state, channelId)) {
      return;
    }
    if (hasUnread(state, channelId)) {
      dispatch(markChannelAsRead(channelId, null, false));
      dispatch({ type: ChannelTypes.READING_UNTOLD, data: [channelId] });
    }
    dispatch(markChannelAsViewed(channelId));
  };
}

/** To be called once all is there that the server had until now. */
export function readLoadedPosts(channelId: string): Operation {
  return (dispatch, getState) => {
    const state = getState();
    if (isSeenToEnd(state, channelId)) {
      endOpening(channelId);
      dispatch(markChannelViewedAndRead(channelId));
    } else if (getMyChannelMemberships(state)[channelId]?.is_untold) {
      // The user has left before. Unless there is more by now, the server hears of what they have read.
      void dispatch(getChannelAndMyMember(channelId));
    }
  };
}

/** Counts a post that came while nobody was reading the channel, and with its time only once. */
export function markChannelAsUnread(
  teamId: string,
  channelId: string,
  mentions?: readonly string[],
  postedAt?: number,
): AsyncOperation {
  return async (dispatch, getState) => {
    const state = getState();
    const channel = getAllChannels(state)[channelId];
    const member = getMyChannelMemberships(state)[channelId];
    const onlyMentions = isChannelMuted(member);
    const count = { teamId, channelId, amount: 1 };
    const changes: ActionRecord[] = [
      { type: ChannelTypes.INCREMENT_TOTAL_MSG_COUNT, data: { ...count, postedAt } },
    ];
    // The membership may have come before the post, and count it as read.
    const isRead = channel && member && member.msg_count > channel.total_msg_count;
    if (!isRead) {
      changes.push({ type: ChannelTypes.INCREMENT_UNREAD_MSG_COUNT, data: { ...count, onlyMentions } });
    }
    if (mentions?.includes(getCurrentUserId(state))) {
      askAgainAfterLoads(channelId);
      changes.push({ type: ChannelTypes.INCREMENT_UNREAD_MENTION_COUNT, data: count });
    }
    dispatch(batchActions(changes));
    return { data: true };
  };
}

/** The user has read or written in the channel on another device. */
export function followReading(channelId: string): Operation {
  return (dispatch, getState) => {
    if (getMyChannelMemberships(getState())[channelId]) {
      dispatch(markChannelViewedAndRead(channelId, null, false));
    } else {
      askAgainAfterLoads(channelId);
      // What is left unread in a team that hasn't been open here only the server knows.
      void dispatch(recountTeam(getAllChannels(getState())[channelId]?.team_id));
    }
  };
}
