/*
 * Searches posts, loads recent mentions, and lists flagged and pinned posts. Each kind passes its
 * answer through loadRows, which waits for profiles, statuses and channels before anything is
 * stored. Searches and mentions also go through fillResults, which numbers them with the shared
 * newestSearch so that an overtaken answer can't touch the results. Clearing the search raises the
 * same number, while flagged and pinned posts have records of their own and aren't numbered.
 */
import { getChannelMembers } from "@/actions/channels/channel_members";
import { getChannelAndMyMember } from "@/actions/channels/late_counts";
import { type AsyncOperation, callServer } from "@/actions/conventions";
import { getProfilesAndStatusesForPosts } from "@/actions/posts/post_needs";
import { receivedPosts } from "@/actions/posts/post_records";
import { Vadivi4 } from "@/client/vadivi4";
import type { PostList, PostsById } from "@/model/types/posts";
import type { SearchParams, SearchPostList } from "@/model/types/search";
import { getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import { getCurrentUserMentionKeys } from "@/selectors/users";
import { SearchTypes } from "@/state/action_types/search";
import { ViewActionTypes } from "@/state/action_types/views";
import type { ActionRecord, ActionResult, Dispatch, GetState, Operation } from "@/state/types/actions";

const SEARCH_CHUNK_SIZE = 20;

/** These call everybody, not the user in particular. */
const CHANNEL_WIDE_KEYS: readonly string[] = ["@channel", "@all", "@here"];

/** Loads the channels of the posts, with their members, as far as they are unknown. */
export function getMissingChannelsFromPosts(posts: PostsById): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    // The state is read once at the start; what is missing is judged by this reading for all posts
    // of the list.
    const { channels, myMembers, membersInChannel } = getState().entities.channels;
    // Entries that need no request are false, which Promise.all accepts as already done.
    await Promise.all(
      Object.values(posts).flatMap(({ channel_id: id }) => [
        (!channels[id] || !myMembers[id]) && dispatch(getChannelAndMyMember(id)),
        !membersInChannel[id] && dispatch(getChannelMembers(id)),
      ]),
    );
  };
}

/** Loads all that the rows of the posts show, so that none of them fills in later. */
async function loadRows<List extends PostList>(
  list: List,
  dispatch: Dispatch,
  getState: GetState,
): Promise<List> {
  // Both run side by side, and the list is handed back when both are done. This is awaited, so the
  // records of a search come after the data its rows need.
  await Promise.all([
    getProfilesAndStatusesForPosts(list.posts, dispatch, getState),
    dispatch(getMissingChannelsFromPosts(list.posts)),
  ]);
  return list;
}

/** Searches and recent mentions fill one list of results, which belongs to whoever has asked last. */
let newestSearch = 0;

/**
 * What differs between the two kinds of search: request marks the start, ask fetches the list, and
 * records says how the results are stored.
 */
interface ResultSearch {
  family: "SEARCH_POSTS" | "SEARCH_RECENT_MENTIONS";
  request: ActionRecord;
  ask: () => Promise<SearchPostList>;
  records: (list: SearchPostList) => ActionRecord[];
}

function fillResults({ family, request, ask, records }: ResultSearch) {
  // Set when call runs and read once the answer or the error is there, so each search remembers
  // its own number.
  let search: number;
  // If harbour gets number 1 and berth number 2, the late answer for harbour compares 1 with 2 and
  // its changes are dropped.
  const ifNewest = (changes: ActionRecord[]) => (search === newestSearch ? changes : []);
  return callServer({
    call: async (dispatch, getState) => {
      // The number is raised before the request goes out, so older searches are outdated from the
      // start of the new one and not from its answer.
      newestSearch += 1;
      search = newestSearch;
      dispatch(request);
      return loadRows(await ask(), dispatch, getState);
    },
    // The posts themselves are stored even for an outdated search; just the results and the
    // success depend on the number.
    records: (list) => [
      receivedPosts(list),
      ...ifNewest([...records(list), { type: SearchTypes[`${family}_SUCCESS`] }]),
    ],
    // The failure of an outdated search is dropped as well, so it can't mark the newer one as
    // failed.
    failureRecords: (error) => ifNewest([{ type: SearchTypes[`${family}_FAILURE`], error }]),
  });
}

export function searchPostsWithParams(teamId: string, params: SearchParams): AsyncOperation<SearchPostList> {
  // Pages count from 0, so any later page marks the request and its results as a continuation.
  const isGettingMore = params.page > 0;
  return fillResults({
    family: "SEARCH_POSTS",
    request: { type: SearchTypes.SEARCH_POSTS_REQUEST, isGettingMore },
    ask: () => Vadivi4.searchPostsWithParams(teamId, params),
    // The parameters are stored with the results because getMorePostsForSearch builds the next
    // page from them. With per_page 20, 13 posts mean the end; exactly 20 don't, so one more
    // request may come back empty.
    records: (data) => [
      { type: SearchTypes.RECEIVED_SEARCH_POSTS, data, isGettingMore },
      {
        type: SearchTypes.RECEIVED_SEARCH_TERM,
        data: { teamId, params, isEnd: data.order.length < params.per_page },
      },
    ],
  });
}

export const searchPosts = (
  teamId: string,
  terms: string,
  isOrSearch: boolean,
  includeDeletedChannels: boolean,
) =>
  searchPostsWithParams(teamId, {
    terms,
    is_or_search: isOrSearch,
    include_deleted_channels: includeDeletedChannels,
    page: 0,
    per_page: SEARCH_CHUNK_SIZE,
  });

/** Resolves to an empty record when there is nothing more to load. */
export function getMorePostsForSearch(): Operation<Promise<Partial<ActionResult<SearchPostList>>>> {
  return async (dispatch, getState) => {
    // Searches are kept by team, so more is loaded for the last search of the current team.
    const { current, isSearchingTerm } = getState().entities.search;
    const teamId = getCurrentTeamId(getState());
    const last = current[teamId];
    // A next page of the old words must not overtake the search for new ones.
    if (!last || last.isEnd || isSearchingTerm) {
      return {};
    }
    // Everything but the page is repeated: after page 0 with 20 posts, the same words are asked
    // for with page 1.
    return dispatch(searchPostsWithParams(teamId, { ...last.params, page: last.params.page + 1 }));
  };
}

export function getRecentMentions(): AsyncOperation<SearchPostList> {
  return (dispatch, getState) => {
    const keys = getCurrentUserMentionKeys(getState()).map(({ key }) => key);
    const terms = `${keys
      .filter((key) => !CHANNEL_WIDE_KEYS.includes(key))
      .join(" ")
      .trim()} `;
    Vadivi4.trackEvent("api", "api_posts_search_mention");
    return dispatch(
      fillResults({
        family: "SEARCH_RECENT_MENTIONS",
        request: { type: SearchTypes.SEARCH_RECENT_MENTIONS_REQUEST },
        ask: () => Vadivi4.searchPosts(getCurrentTeamId(getState()), terms, true),
        records: (data) => [{ type: SearchTypes.RECEIVED_SEARCH_POSTS, data }],
      }),
    );
  };
}

export function clearSearch(): AsyncOperation {
  return async (dispatch) => {
    // Without a new number, a search still under way would fill the emptied list when its answer
    // came.
    newestSearch += 1;
    dispatch({ type: SearchTypes.REMOVE_SEARCH_POSTS });
    return { data: true };
  };
}

export const getFlaggedPosts = () =>
  callServer({
    call: async (dispatch, getState) => {
      const state = getState();
      // User and team come from one reading of the state, so they belong together.
      const flagged = await Vadivi4.getFlaggedPosts(getCurrentUserId(state), "", getCurrentTeamId(state));
      return loadRows(flagged, dispatch, getState);
    },
    family: "SEARCH_FLAGGED_POSTS",
    records: (data) => [{ type: SearchTypes.RECEIVED_SEARCH_FLAGGED_POSTS, data }, receivedPosts(data)],
  });

export const getPinnedPosts = (channelId: string) =>
  callServer({
    // The rows are loaded before the pinned posts are stored, as with a search.
    call: async (dispatch, getState) => loadRows(await Vadivi4.getPinnedPosts(channelId), dispatch, getState),
    family: "SEARCH_PINNED_POSTS",
    // Pinned posts are filed under their channel, so the lists of two channels don't replace each
    // other.
    records: (pinned) => [
      { type: SearchTypes.RECEIVED_SEARCH_PINNED_POSTS, data: { channelId, pinned } },
      receivedPosts(pinned),
    ],
  });

export const clearPinnedPosts = (channelId: string): ActionRecord => ({
  type: SearchTypes.REMOVE_SEARCH_PINNED_POSTS,
  data: { channelId },
});

export const removeSearchTerms = (teamId: string, terms: string): ActionRecord => ({
  type: SearchTypes.REMOVE_SEARCH_TERM,
  data: { teamId, terms },
});

export const handleSearchDraftChanged = (text: string): ActionRecord => ({
  type: ViewActionTypes.SEARCH_DRAFT_CHANGED,
  text,
});
