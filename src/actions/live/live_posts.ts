import {
  makeDirectChannelVisibleIfNecessary,
  makeGroupMessageVisibleIfNecessary,
  makeOutsideChannelVisibleIfNecessary,
} from "@/actions/channels/conversation_visibility";
import {
  addUpTeam,
  askAgainAfterLoads,
  getChannelAndMyMember,
  holdBackReading,
  mayEventBeLate,
  recountTeam,
} from "@/actions/channels/late_counts";
import { followReading, markChannelAsUnread, markChannelViewedAndRead } from "@/actions/channels/read_marks";
import { isSeenComing, mayHaveLine } from "@/actions/channels/sight";
import { withRetries } from "@/actions/live/with_retries";
import { extendLastLoad } from "@/actions/posts/channel_posts";
import { receivedNewPost } from "@/actions/posts/post_records";
import { getPostThread } from "@/actions/posts/received_posts";
import type { EventData } from "@/client/websocket_client";
import { getUserIdFromChannelName, isPostCounted } from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import { WebsocketEvents } from "@/model/constants/websocket";
import { isFromWebhook, isPostEphemeral, isSystemMessage, shouldIgnorePost } from "@/model/posts/post_utils";
import type { PostRecord } from "@/model/types/posts";
import { spreadPause } from "@/platform/network/retry_pause";
import {
  getAllChannels,
  getCurrentTeamId,
  getCurrentUserId,
  getMyChannelMemberships,
  getTeamMemberships,
} from "@/selectors/common";
import { getLiveConnection } from "@/selectors/general";
import { getPost } from "@/selectors/posts";
import { ViewActionTypes } from "@/state/action_types/views";
import { batchActions } from "@/state/batch_actions";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { parseJson } from "@/utils/parse_json";

/** Whoever has sent a post has stopped typing it. */
const storeLivePost = (state: StoreState, post: PostRecord) =>
  batchActions([
    receivedNewPost(post),
    ...extendLastLoad(state, post),
    {
      type: WebsocketEvents.STOP_TYPING,
      data: { id: post.channel_id + post.root_id, userId: post.user_id, now: Date.now() },
    },
  ]);

const ASK_MS = 1000;
const asked = new Set<string>();

/** Everybody in a channel hears of a post in the same instant, so each asks for the channel a little later. */
function learnChannel(channelId: string, teamId: string | undefined): Operation {
  return (dispatch, getState) => {
    const connection = getLiveConnection(getState());
    if (asked.has(channelId)) {
      return;
    }
    asked.add(channelId);
    const ask = () => {
      asked.delete(channelId);
      if (getLiveConnection(getState()) === connection) {
        void dispatch(withRetries(getChannelAndMyMember(channelId)));
        void dispatch(recountTeam(teamId));
      }
    };
    setTimeout(ask, spreadPause(ASK_MS));
  };
}

/** Counts a post once, though it may have been announced before, or be part of what was loaded. */
function countLivePost(post: PostRecord, { team_id, mentions }: EventData, isHeld: boolean): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const channelId = post.channel_id;
    const channel = getAllChannels(state)[channelId];
    const isMine = post.user_id === getCurrentUserId(state) && !isSystemMessage(post) && !isFromWebhook(post);
    const isMember = getMyChannelMemberships(state)[channelId] !== undefined;
    if (!channel || !isMember) {
      askAgainAfterLoads(channelId);
    }
    if (isMine && !isMember) {
      dispatch(followReading(channelId));
      return;
    }
    const isSeen = isMine || isSeenComing(state, post);
    const isCounted = channel ? isPostCounted(channel, post.create_at, mayEventBeLate()) : isHeld;
    if (!isSeen) {
      holdBackReading(channelId);
    }
    // Even a seen post counts, or it would be news as soon as the server sends the channel again.
    const calls: string[] = isSeen ? [] : (parseJson(String(mentions)) ?? []);
    const isCalled = calls.includes(getCurrentUserId(state));
    // In a team that hasn't been open here: the channel may be muted, which only the server knows.
    const isUnknown = Boolean(team_id) && team_id !== getCurrentTeamId(state) && !(channel && isMember);
    if (!isCounted && (isCalled || !isUnknown)) {
      dispatch(markChannelAsUnread(String(team_id), channelId, calls, post.create_at));
    }
    const hasNews = (getTeamMemberships(state)[team_id ?? ""]?.msg_count ?? 0) > 0;
    if (isUnknown && (isCalled || !hasNews)) {
      dispatch(learnChannel(channelId, team_id));
    } else if (channel && isCalled && (isCounted || mayEventBeLate())) {
      // Posts and mentions are counted in two answers, of which one may have known of this post.
      void dispatch(withRetries(getChannelAndMyMember(channelId)));
      void dispatch(recountTeam(team_id));
    }
    // Both may have been loaded at different times.
    dispatch(addUpTeam(getCurrentTeamId(state)));
    if (isSeen) {
      // Who writes has read; the server knows that by itself.
      dispatch(markChannelViewedAndRead(channelId, null, !isMine));
    }
  };
}

/** News bring a hidden conversation back. */
function showConversation(channelId: string, { channel_type, channel_name }: EventData): Operation {
  return (dispatch, getState) => {
    const otherUserId = getUserIdFromChannelName(getCurrentUserId(getState()), String(channel_name));
    if (channel_type === General.DM_CHANNEL) {
      dispatch(makeDirectChannelVisibleIfNecessary(otherUserId));
    }
    if (channel_type === General.OUTSIDE_CHANNEL) {
      dispatch(makeOutsideChannelVisibleIfNecessary(otherUserId));
    }
    if (channel_type === General.GM_CHANNEL) {
      dispatch(makeGroupMessageVisibleIfNecessary(channelId));
    }
  };
}

/** Takes in a post that the server announces. */
export function handleNewPost(post: PostRecord, data: EventData): Operation {
  return (dispatch, getState) => {
    if (post.root_id && !getPost(getState(), post.root_id)) {
      dispatch(getPostThread(post.root_id));
    }
    const isHeld = getPost(getState(), post.id) !== undefined;
    const mayBeNew = mayHaveLine(getState(), post.channel_id);
    dispatch(storeLivePost(getState(), post));
    // What comes before the user's eyes is not new, unless they have yet to read what came before it.
    if (!mayBeNew && isSeenComing(getState(), post)) {
      dispatch({ type: ViewActionTypes.SEEN_UNTIL, channelId: post.channel_id, time: post.create_at });
    }
    // The server counts neither comings and goings nor what it tells one user alone.
    if (!shouldIgnorePost(post) && !isPostEphemeral(post)) {
      dispatch(countLivePost(post, data, isHeld));
    }
    dispatch(showConversation(post.channel_id, data));
  };
}
