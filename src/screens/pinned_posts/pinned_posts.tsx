/*
 * Lists a channel's pinned posts by giving the shared post collection a selector, a loader and the
 * words for an empty result. The selector reads the ids stored for the channel, and the loader
 * requests them for the same channel.
 */
import pinImage from "@assets/images/pin.png";
import { getPinnedPosts } from "@/actions/search/search";
import { PostCollection } from "@/components/found_posts/post_collection";
import type { ScreenProps } from "@/components/navigator/screen_props";

/**
 * One shared array, since a fresh one per call would look like a change wherever results are
 * compared by reference.
 */
const NO_IDS: string[] = [];

/** What has been pinned in a channel for everybody in it. */
export function PinnedPosts({ currentChannelId }: ScreenProps["PinnedPosts"]) {
  return (
    <PostCollection
      list="pinned"
      getPostIds={(state) => state.entities.search.pinned[currentChannelId] ?? NO_IDS}
      load={() => getPinnedPosts(currentChannelId)}
      noResults={{
        image: pinImage,
        title: { id: "mobile.pinned_posts.empty_title", defaultMessage: "No Pinned Posts" },
        description: {
          id: "mobile.pinned_posts.empty_description",
          defaultMessage:
            'Pin important items by holding down on any message and selecting "Pin to Channel".',
        },
      }}
    />
  );
}
