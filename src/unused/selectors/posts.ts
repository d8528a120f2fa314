// Ways to read the state that no screen needs yet.

import { Preferences } from "@/model/constants/preferences";
import { isSystemMessage } from "@/model/posts/post_utils";
import type { MessageKind, PostRecord } from "@/model/types/posts";
import { getCurrentChannelId } from "@/selectors/common";
import { getDraftForChannel } from "@/selectors/drafts";
import { createIdsSelector } from "@/selectors/memoize";
import { countReplies, getPost, getPostIdsInChannel, makeGetPostsForIds } from "@/selectors/posts";
import { get } from "@/selectors/preferences";
import type { StoreState } from "@/state/types/store";
import { compareDefault } from "@/utils/collation";

export const getSearchMatches = (state: StoreState) => state.entities.search.matches;

const getPostsForSearch = makeGetPostsForIds();

/**
 * An entry may be undefined, as the return type says, so callers must check each result before
 * they read it.
 */
export function getSearchResults(state: StoreState): (PostRecord | undefined)[] {
  return getPostsForSearch(state, state.entities.search.results);
}

/**
 * Counts the replies whose root is this very post. A reply passed in is not traced to its root,
 * unlike in the decorated posts, which count by root_id first. A missing post gives 0.
 */
export function makeGetCommentCountForPost() {
  return (state: StoreState, { post }: { post?: PostRecord | null }): number =>
    post ? countReplies(state.entities.posts, post.id) : 0;
}

/** The sent message that the user has gone back to, empty when there is none. */
export function makeGetMessageInHistoryItem(kind: MessageKind) {
  return (state: StoreState): string => {
    const { messages, index } = state.entities.posts.messagesHistory;
    // Each kind has its own position in the one list of messages. A position past the end reads
    // undefined: with two messages, index 2 gives the empty text.
    return messages[index[kind]] ?? "";
  };
}

/**
 * A channel without known posts gives an empty text, but one in which the search below finds
 * nothing gives undefined, so callers should test for both.
 */
export function getMostRecentPostIdInChannel(state: StoreState, channelId: string): string | undefined {
  const postIds = getPostIdsInChannel(state, channelId);
  if (!postIds?.length) {
    return "";
  }
  const joinLeave = get(
    state,
    Preferences.CATEGORY_ADVANCED_SETTINGS,
    Preferences.ADVANCED_FILTER_JOIN_LEAVE,
    "true",
  );
  // With "true", which is also the default, the first id is returned without looking at its post.
  // Any other value skips system messages of every kind, not just those about joining and leaving.
  return joinLeave === "true"
    ? postIds[0]
    : postIds.find((id) => {
        // An id whose post is not held is skipped too.
        const post = getPost(state, id);
        return post && !isSystemMessage(post);
      });
}

export const getFilePublicLink = (state: StoreState) => state.entities.files.filePublicLink;

/** Whether or not the server lets them be used. */
export const getCustomEmojiIdsSortedByName = createIdsSelector(
  [(state: StoreState) => state.entities.emojis.customEmoji],
  (emojis) =>
    Object.values(emojis)
      .sort((a, b) => compareDefault(a.name, b.name))
      .map((emoji) => emoji.id),
);

export const getCurrentChannelDraft = (state: StoreState) =>
  getDraftForChannel(state, getCurrentChannelId(state));
