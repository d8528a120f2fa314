/*
 * Lists the user's flagged posts by giving a shared post collection its source, its loader and the
 * text for an empty result. The loader fills the store and the selector reads the ids from there;
 * this screen itself only adds the closing of the modal.
 */
import { getFlaggedPosts } from "@/actions/search/search";
import { PostCollection } from "@/components/found_posts/post_collection";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import type { StoreState } from "@/state/types/store";

/**
 * Defined outside the component, so it is the same function on every render, and it returns the
 * stored value itself rather than a copy.
 */
const getPostIds = (state: StoreState) => state.entities.search.flagged;

/** The posts of the team that the user has marked for later. */
export function FlaggedPosts() {
  const { dismissModal } = useScreen();
  useScreenEvents({ barButtons: { "close-settings": () => void dismissModal() } });
  return (
    <PostCollection
      list="flagged"
      getPostIds={getPostIds}
      load={getFlaggedPosts}
      noResults={{
        icon: { type: "ion", name: "ios-flag" },
        title: { id: "mobile.flagged_posts.empty_title", defaultMessage: "No Flagged Posts" },
        description: {
          id: "mobile.flagged_posts.empty_description",
          defaultMessage:
            "Flags are a way to mark messages for follow up. Your flags are personal, and cannot be seen by other users.",
        },
      }}
    />
  );
}
