/*
 * Turns search, post and preference actions into the ids of found, flagged and pinned posts, the
 * matched words, and the recent and current search of each team. Posts are held here by id only,
 * so a removed post has to be taken out of results, matches, flagged and pinned by a handler in
 * each. Results and matches answer the same action and must treat a further page alike, or words
 * and posts would drift apart. The two loading marks share a request between them by its
 * isGettingMore.
 */
import { combineReducers } from "redux";
import { Preferences } from "@/model/constants/preferences";
import type { PreferenceRecord } from "@/model/types/preferences";
import type { SearchState } from "@/model/types/search";
import { PostTypes } from "@/state/action_types/posts";
import { PreferenceTypes } from "@/state/action_types/preferences";
import { SearchTypes } from "@/state/action_types/search";
import { createLastingReducer, createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { getOwn, keepEqual, updateEntry, withEntry, withoutKey } from "@/state/reducers/records";
import type { ActionRecord } from "@/state/types/actions";

type Pinned = SearchState["pinned"];
type LostPost = ActionRecord<"POST_DELETED" | "POST_REMOVED">;

/**
 * One shared array serves as the empty list, so clearing a list that is already this one keeps the
 * same reference.
 */
const NO_POST_IDS: string[] = [];

/**
 * Returns the very same array when the id is not in it; a bare filter would make a new one and
 * look like a change.
 */
const withoutId = (ids: string[], removed: string) =>
  ids.includes(removed) ? ids.filter((id) => id !== removed) : ids;

/**
 * An id that is already listed keeps its place and the array its identity; only a new id goes to
 * the front.
 */
const withFirstId = (ids: string[], added: string) => (ids.includes(added) ? ids : [added, ...ids]);

const results = createReducer(NO_POST_IDS, {
  // A further page is appended without repeats, since a Set keeps the first place of each id: a, b
  // followed by b, c gives a, b, c. Any other answer replaces the list.
  [SearchTypes.RECEIVED_SEARCH_POSTS]: (state, { data, isGettingMore }) =>
    keepEqual(state, isGettingMore ? [...new Set([...state, ...data.order])] : data.order),
  [PostTypes.POST_REMOVED]: (state, { data: post }) => (post ? withoutId(state, post.id) : state),
  [SearchTypes.REMOVE_SEARCH_POSTS]: () => NO_POST_IDS,
});

const matches = createReducer<SearchState["matches"]>(NOTHING, {
  // Spreading a false or undefined value adds nothing, so a new search starts from no matches, and
  // an answer without matches gives an empty record.
  [SearchTypes.RECEIVED_SEARCH_POSTS]: (state, { data, isGettingMore }) =>
    keepEqual(state, { ...(isGettingMore && state), ...data.matches }),
  [PostTypes.POST_REMOVED]: (state, { data: post }) => (post ? withoutKey(state, post.id) : state),
  [SearchTypes.REMOVE_SEARCH_POSTS]: () => NOTHING,
});

/** A flag is a preference named after its post. */
function getFlaggedIds(
  preferences: (Pick<PreferenceRecord, "category" | "name"> | undefined)[] = [],
): string[] {
  // Returning an empty array drops the entry from the flattened result, which is how other
  // categories and undefined preferences are passed over.
  return preferences.flatMap((preference) =>
    preference?.category === Preferences.CATEGORY_FLAGGED_POST ? preference.name : [],
  );
}

const flagged = createReducer(NO_POST_IDS, {
  [SearchTypes.RECEIVED_SEARCH_FLAGGED_POSTS]: (state, { data }) => keepEqual(state, data.order),
  [PostTypes.POST_REMOVED]: (state, { data: post }) => (post ? withoutId(state, post.id) : state),
  // Ids are put in front one by one, so the last new one ends up first. With a held, the flags b,
  // a, c give b, a, then no change, then c, b, a.
  [PreferenceTypes.RECEIVED_PREFERENCES]: (state, { data }) => getFlaggedIds(data).reduce(withFirstId, state),
  [PreferenceTypes.DELETED_PREFERENCES]: (state, { data }) => getFlaggedIds(data).reduce(withoutId, state),
  [SearchTypes.REMOVE_SEARCH_POSTS]: () => NO_POST_IDS,
});

/**
 * Also serves posts that were never pinned, in which case the list stays as it is. A missing post
 * leaves the state alone.
 */
function unpin(state: Pinned, { data: post }: Pick<LostPost, "data">): Pinned {
  return post ? updateEntry(state, post.channel_id, (ids) => withoutId(ids, post.id)) : state;
}

const pinned = createReducer<Pinned>(NOTHING, {
  // The order is copied first because reverse works in place and would otherwise turn round the
  // array inside the action.
  [SearchTypes.RECEIVED_SEARCH_PINNED_POSTS]: (state, { data }) =>
    withEntry(state, data.channelId, [...data.pinned.order].reverse()),
  [PostTypes.POST_DELETED]: unpin,
  [PostTypes.POST_REMOVED]: unpin,
  // An edited post that is already listed stays where it is, and a newly pinned one goes first. A
  // channel without a list starts one with this post alone. A post that is not pinned is treated
  // as an unpinning.
  [PostTypes.RECEIVED_POST]: (state, { data: post }) =>
    post.is_pinned
      ? withEntry(state, post.channel_id, withFirstId(getOwn(state, post.channel_id) ?? [], post.id))
      : unpin(state, { data: post }),
  [SearchTypes.REMOVE_SEARCH_PINNED_POSTS]: (state, { data }) => withoutKey(state, data.channelId),
});

const recent = createReducer<SearchState["recent"]>(NOTHING, {
  [SearchTypes.RECEIVED_SEARCH_TERM]: (state, { data: { teamId, params } }) => {
    // A search without terms is not remembered here, though it still becomes the current one
    // below.
    if (params.terms === "") {
      return state;
    }
    const searches = getOwn(state, teamId) ?? [];
    const search = { terms: params.terms, isOrSearch: params.is_or_search };
    // Searches count as the same by their terms alone. After tea and milk, searching tea again as
    // an or-search swaps the first entry in place and leaves two entries, not three.
    const isRepeated = searches.some(({ terms }) => terms === search.terms);
    return withEntry(
      state,
      teamId,
      isRepeated
        ? searches.map((held) => (held.terms === search.terms ? search : held))
        : [...searches, search],
    );
  },
  [SearchTypes.REMOVE_SEARCH_TERM]: (state, { data }) =>
    updateEntry(state, data.teamId, (searches) => searches.filter(({ terms }) => terms !== data.terms)),
});

const current = createReducer<SearchState["current"]>(NOTHING, {
  [SearchTypes.RECEIVED_SEARCH_TERM]: (state, { data: { teamId, params, isEnd } }) =>
    withEntry(state, teamId, { params, isEnd }),
});

const isSearchingTerm = createLastingReducer(false, {
  // A request that does not say isGettingMore counts as a new search, because the negation of
  // undefined is true.
  [SearchTypes.SEARCH_POSTS_REQUEST]: (_state, { isGettingMore }) => !isGettingMore,
  [SearchTypes.SEARCH_POSTS_SUCCESS]: () => false,
  [SearchTypes.SEARCH_POSTS_FAILURE]: () => false,
  [SearchTypes.REMOVE_SEARCH_POSTS]: () => false,
});

const isSearchGettingMore = createLastingReducer(false, {
  // The default keeps the state a boolean when the request leaves the field out.
  [SearchTypes.SEARCH_POSTS_REQUEST]: (_state, { isGettingMore = false }) => isGettingMore,
  [SearchTypes.SEARCH_POSTS_SUCCESS]: () => false,
  [SearchTypes.SEARCH_POSTS_FAILURE]: () => false,
  [SearchTypes.REMOVE_SEARCH_POSTS]: () => false,
});

export const searchReducer = combineReducers({
  results,
  matches,
  flagged,
  pinned,
  recent,
  current,
  isSearchingTerm,
  isSearchGettingMore,
});
