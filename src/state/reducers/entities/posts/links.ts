import type { OpenGraphRecord, PostRecord } from "@/model/types/posts";
import { GeneralTypes } from "@/state/action_types/general";
import { PostTypes } from "@/state/action_types/posts";
import { createLastingReducer, createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { onReceivedPosts } from "@/state/reducers/post_handlers";
import { withEntries, withEntry } from "@/state/reducers/records";

type PreviewsByUrl = Record<string, OpenGraphRecord>;

function receivePosts(state: PreviewsByUrl, posts: PostRecord[]): PreviewsByUrl {
  const embeds = posts.flatMap(({ metadata }) => metadata?.embeds ?? []);
  return withEntries(
    state,
    embeds.flatMap(({ type, url, data }) => (type === "opengraph" && url && data ? [[url, data]] : [])),
  );
}

/** What linked pages say about themselves, by URL. */
export const openGraph = createReducer<PreviewsByUrl>(NOTHING, {
  ...onReceivedPosts(receivePosts),
  [PostTypes.RECEIVED_OPEN_GRAPH_METADATA]: (state, { data, url }) => withEntry(state, url, data),
});

/** Where shortened links lead. One whose look-up failed leads to itself, so that it is not asked for again. */
export const expandedURLs = createLastingReducer<Record<string, string>>(NOTHING, {
  [GeneralTypes.REDIRECT_LOCATION_SUCCESS]: (state, { data }) => withEntry(state, data.url, data.location),
  [GeneralTypes.REDIRECT_LOCATION_FAILURE]: (state, { data }) => withEntry(state, data.url, data.url),
});
