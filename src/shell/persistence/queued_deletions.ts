import type { PostRecord } from "@/model/types/posts";
import { PostTypes } from "@/state/action_types/posts";
import { getOwn, withEntry, withItems } from "@/state/reducers/records";
import type { StoreState } from "@/state/types/store";
import type { LastLoad } from "@/state/types/views";

type LoadsByChannel = Record<string, LastLoad>;

/** Makes the next load begin before the post, as its replies and reactions went with it. */
function forgetLoadsSince(loads: LoadsByChannel, { channel_id, create_at }: PostRecord): LoadsByChannel {
  const time = Math.min(getOwn(loads, channel_id)?.time ?? create_at, create_at - 1);
  return withEntry(loads, channel_id, { time, connectedAt: 0 });
}

/** A deletion that has not reached the server dies with the app, so what is saved has the post as it is there. */
export function undoQueuedDeletions(state: StoreState): StoreState {
  const { entities, views, offline } = state;
  const deleted = offline.outbox.flatMap((record) =>
    record.type === PostTypes.POST_DELETED ? record.data : [],
  );
  if (deleted.length === 0) {
    return state;
  }
  const posts = withItems(entities.posts.posts, deleted, ({ id }) => id);
  const lastGetPosts = deleted.reduce(forgetLoadsSince, views.channel.lastGetPosts);
  return {
    ...state,
    entities: { ...entities, posts: { ...entities.posts, posts } },
    views: { ...views, channel: { ...views.channel, lastGetPosts } },
  };
}
