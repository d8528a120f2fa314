/*
 * Keeps what the screen needs to know about channels: drafts, how many posts to show, when posts
 * were loaded or seen, and which channel was unread when it was opened. Several parts are maps
 * keyed by channel id, while `loading`, `refreshing` and `retryFailed` are single flags for
 * whatever channel is on screen. Selecting a channel involves two records: SELECT_CHANNEL opens a
 * draft and clears the retry flag, and SELECT_CHANNEL_WITH_MEMBER brings the membership from which
 * the view time and the unread marker are taken.
 */
import { combineReducers } from "redux";
import { isChannelMuted } from "@/model/channels/channel_utils";
import { ViewTypes } from "@/model/constants/view";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import { ChannelTypes } from "@/state/action_types/channels";
import { ViewActionTypes } from "@/state/action_types/views";
import { createLastingReducer, createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { withEntry } from "@/state/reducers/records";
import { changeDraft, type Drafts, draftFileHandlers, openDraft } from "@/state/reducers/views/drafts";
import type { ChannelViewState } from "@/state/types/views";

type Marker = ChannelViewState["keepChannelIdAsUnread"];

/**
 * A place with a root id belongs to a thread, so the key function answers undefined and the shared
 * file handlers leave the channels' drafts alone.
 */
const drafts = createLastingReducer<Drafts>(NOTHING, {
  ...draftFileHandlers(({ channelId, rootId }) => (rootId ? undefined : channelId)),
  [ViewActionTypes.POST_DRAFT_CHANGED]: (state, { channelId, draft }) =>
    changeDraft(state, channelId, { draft }),
  // Text and files are replaced together, and the cursor goes back to the start because its old
  // position belonged to the old text.
  [ViewActionTypes.SET_POST_DRAFT]: (state, { channelId, draft, files }) =>
    changeDraft(state, channelId, { draft, cursorPosition: 0, files }),
  [ChannelTypes.SELECT_CHANNEL]: (state, { data }) => openDraft(state, data),
});

const loading = createLastingReducer(false, {
  [ViewActionTypes.SET_CHANNEL_LOADER]: (_state, action) => action.loading,
});

const refreshing = createLastingReducer(false, {
  [ViewActionTypes.SET_CHANNEL_REFRESHING]: (_state, action) => action.loading,
});

const postVisibility = createLastingReducer<Record<string, number>>(NOTHING, {
  // Starts over with one chunk, however many posts were shown before.
  [ViewActionTypes.SET_INITIAL_POST_VISIBILITY]: (state, { data }) =>
    withEntry(state, data, ViewTypes.POST_VISIBILITY_CHUNK_SIZE),
  // A channel without a count starts from 0, so an amount of 30 gives 30 there and 90 where 60
  // were held.
  [ViewActionTypes.INCREASE_POST_VISIBILITY]: (state, { data, amount }) =>
    withEntry(state, data, (state[data] ?? 0) + amount),
  [ViewActionTypes.RECEIVED_FOCUSED_POST]: (state, { channelId }) =>
    channelId ? withEntry(state, channelId, ViewTypes.POST_VISIBILITY_CHUNK_SIZE) : state,
});

const loadingPosts = createLastingReducer<Record<string, boolean>>(NOTHING, {
  [ViewActionTypes.LOADING_POSTS]: (state, { channelId, data }) => withEntry(state, channelId, data),
});

const lastGetPosts = createLastingReducer<ChannelViewState["lastGetPosts"]>(NOTHING, {
  [ViewActionTypes.RECEIVED_POSTS_FOR_CHANNEL_AT_TIME]: (state, { channelId, time, connectedAt }) =>
    withEntry(state, channelId, { time, connectedAt }),
});

const retryFailed = createLastingReducer(false, {
  [ViewActionTypes.SET_CHANNEL_RETRY_FAILED]: (_state, { failed }) => failed,
  // The failure belonged to the channel being left, so it must not show up in the next one.
  [ChannelTypes.SELECT_CHANNEL]: () => false,
});

const firstPostIds = createLastingReducer<Record<string, string>>(NOTHING, {
  [ViewActionTypes.FOUND_FIRST_POST]: (state, { channelId, postId }) => withEntry(state, channelId, postId),
});

const lastChannelViewTime = createLastingReducer<Record<string, number>>(NOTHING, {
  // Without a membership there is no time to take over, and the one held before stays.
  [ViewActionTypes.SELECT_CHANNEL_WITH_MEMBER]: (state, { data, member }) =>
    member ? withEntry(state, data, member.last_viewed_at) : state,
  [ViewActionTypes.SEEN_UNTIL]: (state, { channelId, time }) => withEntry(state, channelId, time),
});

/**
 * A mention marks even a muted channel, whereas plain messages count only when it is not muted.
 * With 12 messages in total, 10 of them read and no mention, the marker is set with hadMentions
 * false; if the channel is muted, the result is null.
 */
function markUnread(channel: ChannelRecord, member: ChannelMemberRecord): Marker {
  const hadMentions = member.mention_count > 0;
  const hadMessages = !isChannelMuted(member) && channel.total_msg_count > member.msg_count;
  return hadMentions || hadMessages ? { id: member.channel_id, hadMentions } : null;
}

const keepChannelIdAsUnread = createReducer<Marker>(null, {
  // Opening a channel that has been read clears the marker, because markUnread then returns null.
  // If the channel or the member is missing, the old marker stays.
  [ViewActionTypes.SELECT_CHANNEL_WITH_MEMBER]: (state, { channel, member }) =>
    channel && member ? markUnread(channel, member) : state,
  // Jumping to a post in the marked channel keeps the marker; jumping into another channel drops
  // it.
  [ViewActionTypes.RECEIVED_FOCUSED_POST]: (state, { channelId }) =>
    channelId && channelId !== state?.id ? null : state,
});

export const channelReducer = combineReducers({
  drafts,
  loading,
  refreshing,
  postVisibility,
  loadingPosts,
  lastGetPosts,
  retryFailed,
  firstPostIds,
  lastChannelViewTime,
  keepChannelIdAsUnread,
});
