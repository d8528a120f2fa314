import { moveLine, readLoadedPosts } from "@/actions/channels/read_marks";
import { getNewsTime, mayHaveLine } from "@/actions/channels/sight";
import { type AsyncOperation, callServer } from "@/actions/conventions";
import { withRetries } from "@/actions/live/with_retries";
import { postDeleted } from "@/actions/posts/post_records";
import { getPosts, getPostsSince, getPostThread } from "@/actions/posts/received_posts";
import { sessionEnded } from "@/client/client_error";
import { Vadivi4 } from "@/client/vadivi4";
import { Posts } from "@/model/constants/posts";
import { ViewTypes } from "@/model/constants/view";
import { findOldestStored } from "@/model/posts/post_utils";
import type { PostList, PostRecord } from "@/model/types/posts";
import { getCurrentChannelId } from "@/selectors/common";
import { getLiveConnection } from "@/selectors/general";
import { getAllPosts, getPost, getPostIdsInChannel } from "@/selectors/posts";
import { ViewActionTypes } from "@/state/action_types/views";
import { batchActions } from "@/state/batch_actions";
import type { ActionRecord, ActionResult, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import type { LastLoad } from "@/state/types/views";

const { POST_VISIBILITY_CHUNK_SIZE } = ViewTypes;
const { POST_CHUNK_SIZE } = Posts;

const MAX_TRIES = 3;

export const setChannelRefreshing = (loading = true): ActionRecord => ({
  type: ViewActionTypes.SET_CHANNEL_REFRESHING,
  loading,
});

export const setChannelRetryFailed = (failed = true): ActionRecord => ({
  type: ViewActionTypes.SET_CHANNEL_RETRY_FAILED,
  failed,
});

let lastLoad = 0;
/** By channel, the latest load that has failed. */
const failedLoads = new Map<string, number>();

/** Asks again at once when a load of posts fails, and then leaves the next try to the user, or to `keepAsking`. */
function tryToLoad(
  channelId: string,
  action: AsyncOperation<PostList>,
  isRepeated = false,
): AsyncOperation<PostList> {
  return async (dispatch, getState) => {
    const session = Vadivi4.sessionSignal;
    lastLoad += 1;
    const load = lastLoad;
    // The screen offers a retry for the channel that it shows, whatever becomes of the loads for others.
    const offerRetry = (hasFailed: boolean) => {
      if (getCurrentChannelId(getState()) === channelId) {
        dispatch(setChannelRetryFailed(hasFailed));
      }
    };
    const report = (hasFailed: boolean) => {
      if (hasFailed) {
        failedLoads.set(channelId, load);
      } else if (load < (failedLoads.get(channelId) ?? 0)) {
        // An older load can't make up for a newer one.
        return;
      }
      offerRetry(hasFailed);
    };
    if (!isRepeated) {
      offerRetry(false);
    }
    let result: ActionResult<PostList> = { error: sessionEnded() };
    for (let tries = isRepeated ? 1 : MAX_TRIES; tries > 0 && !session.aborted; tries -= 1) {
      result = await dispatch(action);
      if (result.data) {
        report(false);
        return result;
      }
    }
    if (!session.aborted) {
      report(true);
    }
    return result;
  };
}

/** Resolves to null when all tries have failed. */
export const retryGetPostsAction =
  (channelId: string, action: AsyncOperation<PostList>): Operation<Promise<PostList | null>> =>
  async (dispatch) =>
    (await dispatch(tryToLoad(channelId, action))).data ?? null;

let lastSearch = 0;

/**
 * What the channel on screen is missing is asked for until it is there, or the user has left. Whoever asks for more later
 * takes this over.
 */
function keepAsking(channelId: string, load: LoadNews): Operation<Promise<unknown>> {
  return (dispatch, getState) => {
    lastSearch += 1;
    const search = lastSearch;
    let isRepeated = false;
    const ask: AsyncOperation<PostList> = () => {
      const answer = dispatch(load(channelId, isRepeated));
      isRepeated = true;
      return answer;
    };
    const isMissed = () => search === lastSearch && getCurrentChannelId(getState()) === channelId;
    return dispatch(withRetries(ask, isMissed));
  };
}

/** A page that is not full ends with the first post of the channel. */
export function findFirstPost(state: StoreState, channelId: string, page: PostList): ActionRecord[] {
  const postId = getPostIdsInChannel(state, channelId)?.at(-1);
  return postId && page.order.length < POST_CHUNK_SIZE
    ? [{ type: ViewActionTypes.FOUND_FIRST_POST, channelId, postId }]
    : [];
}

/** Up to a post that has come live, its channel is known. */
export function extendLastLoad(state: StoreState, { channel_id, create_at }: PostRecord): ActionRecord[] {
  const lastLoad = state.views.channel.lastGetPosts[channel_id];
  if (!lastLoad?.connectedAt || lastLoad.connectedAt !== getLiveConnection(state)) {
    return [];
  }
  const time = Math.max(lastLoad.time, create_at);
  return [
    { type: ViewActionTypes.RECEIVED_POSTS_FOR_CHANNEL_AT_TIME, ...lastLoad, channelId: channel_id, time },
  ];
}

/** How far a channel is known after an answer. One that comes late doesn't undo what the live connection has told since. */
function noteLoad(state: StoreState, channelId: string, answer: LastLoad): ActionRecord {
  const held = state.views.channel.lastGetPosts[channelId];
  const isKeptUp = held !== undefined && held.connectedAt === getLiveConnection(state);
  return {
    type: ViewActionTypes.RECEIVED_POSTS_FOR_CHANNEL_AT_TIME,
    channelId,
    time: Math.max(answer.time, held?.time ?? 0),
    connectedAt: isKeptUp ? held.connectedAt : answer.connectedAt,
  };
}

/** The newest change that the server knew of when it answered. */
const getLastChange = ({ posts }: PostList): number =>
  Object.values(posts).reduce((latest, post) => Math.max(latest, post.update_at), 0);

/** By channel, what was known when the server was last asked for its news, until it answers. */
const awaited = new Map<string, StoreState>();

/** Whether an answer is on its way with all that the channel counts, other than what has come live since. */
export function isNewsAwaited(state: StoreState, channelId: string): boolean {
  const asked = awaited.get(channelId);
  const connectedAt = getLiveConnection(state);
  return (
    asked !== undefined &&
    ((connectedAt > 0 && connectedAt === getLiveConnection(asked)) ||
      getNewsTime(asked, channelId) >= getNewsTime(state, channelId))
  );
}

/**
 * The moment from which changes may have been missed. A post may be dated ahead of those that come after it, so a break
 * of the connection has all of the last page asked for again.
 */
function findSince(state: StoreState, channelId: string, { time, connectedAt }: LastLoad): number {
  if (connectedAt > 0 && connectedAt === getLiveConnection(state)) {
    return time;
  }
  const page = getPostIdsInChannel(state, channelId)?.slice(0, POST_CHUNK_SIZE) ?? [];
  return Math.min(time, findOldestStored(page, getAllPosts(state))?.create_at ?? time);
}

type LoadNews = (channelId: string, isRepeated?: boolean) => AsyncOperation<PostList>;

const noteAwaited =
  (load: LoadNews): LoadNews =>
  (channelId, isRepeated) =>
  async (dispatch, getState) => {
    awaited.set(channelId, getState());
    const result = await dispatch(load(channelId, isRepeated));
    awaited.delete(channelId);
    return result;
  };

/** Asks for the newest posts of a channel, or for what has been added since it was last loaded. */
const loadNewPosts = noteAwaited((channelId, isRepeated) => {
  return async (dispatch, getState) => {
    const state = getState();
    const connectedAt = getLiveConnection(state);
    const held = getPostIdsInChannel(state, channelId) ?? [];
    const lastLoad = state.views.channel.lastGetPosts[channelId];
    const isFresh = !lastLoad || held.length < POST_VISIBILITY_CHUNK_SIZE;
    const load = isFresh
      ? getPosts(channelId)
      : getPostsSince(channelId, findSince(state, channelId, lastLoad));
    const result = await dispatch(tryToLoad(channelId, load, isRepeated));
    if (result.data) {
      dispatch(
        batchActions([
          noteLoad(getState(), channelId, { time: getLastChange(result.data), connectedAt }),
          ...(isFresh ? findFirstPost(getState(), channelId, result.data) : []),
        ]),
      );
      dispatch(readLoadedPosts(channelId));
    }
    return result;
  };
});

/** Resolves to whether the posts have come. */
export const loadPostsIfNecessaryWithRetry =
  (channelId: string): Operation<Promise<boolean>> =>
  async (dispatch) =>
    (await dispatch(loadNewPosts(channelId))).data !== undefined;

/** For the channel that the user goes to. */
export const loadOpenedPosts = (channelId: string) => keepAsking(channelId, loadNewPosts);

/** What another device has read meanwhile isn't new. That has to be known before the line of new posts is drawn. */
const followMissedReading =
  (channelId: string): Operation<Promise<void>> =>
  async (dispatch, getState) => {
    const ask = callServer({ call: () => Vadivi4.getMyChannelMember(channelId), isSilent: true });
    const { data } = await dispatch(ask);
    if (data && !mayHaveLine(getState(), channelId)) {
      dispatch(moveLine(channelId, data.last_viewed_at));
    }
  };

const reloadNewestPosts = noteAwaited((channelId, isRepeated) => {
  return async (dispatch, getState) => {
    const connectedAt = getLiveConnection(getState());
    const lastLoad = getState().views.channel.lastGetPosts[channelId];
    const since = lastLoad && findSince(getState(), channelId, lastLoad);
    const load = getPosts(channelId, 0, POST_CHUNK_SIZE, dispatch(followMissedReading(channelId)));
    const result = await dispatch(tryToLoad(channelId, load, isRepeated));
    const page = result.data;
    if (!page) {
      return result;
    }
    const oldest = findOldestStored(
      getPostIdsInChannel(getState(), channelId) ?? [],
      getAllPosts(getState()),
    );
    const isContinued = oldest?.id !== page.order.at(-1);
    // What lies behind the page may have changed, too. With it come the new posts, which are no more than a page.
    const changes =
      isContinued && since
        ? await dispatch(tryToLoad(channelId, getPostsSince(channelId, since), isRepeated))
        : result;
    if (!changes.data) {
      return changes;
    }
    const time = Math.max(getLastChange(page), getLastChange(changes.data));
    dispatch(noteLoad(getState(), channelId, { time, connectedAt }));
    dispatch(readLoadedPosts(channelId));
    return result;
  };
});

/** Makes up for what has happened in the channel on screen while nobody listened. */
export const reloadPosts = (channelId: string) => keepAsking(channelId, reloadNewestPosts);

export function refreshChannelWithRetry(channelId: string): Operation<Promise<PostList | null>> {
  return async (dispatch) => {
    dispatch(setChannelRefreshing());
    const { data } = await dispatch(reloadNewestPosts(channelId));
    dispatch(setChannelRefreshing(false));
    return data ?? null;
  };
}

/** Whether the live connection has kept the thread up to date since it was last loaded. */
export function isThreadCurrent(state: StoreState, rootId: string): boolean {
  const connectedAt = getLiveConnection(state);
  return connectedAt > 0 && state.views.thread.loadedDuring[rootId] === connectedAt;
}

/** Brings a thread up to date, unless it is. */
export function loadThreadIfNecessary(rootId: string): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    const connectedAt = getLiveConnection(state);
    if (isThreadCurrent(state, rootId) && getPost(state, rootId)) {
      return;
    }
    const { data, error } = await dispatch(getPostThread(rootId));
    const root = getPost(getState(), rootId);
    if (data) {
      dispatch({ type: ViewActionTypes.THREAD_LOADED, rootId, connectedAt });
    } else if (root && error.status_code === 404) {
      dispatch(postDeleted(root));
    }
  };
}
