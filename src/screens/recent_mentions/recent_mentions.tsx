/*
 * Fills the shared post collection with the user's recent mentions: it says how they are loaded,
 * where their ids are found and what to show when there are none. Its own part is the bar button
 * that dismisses the modal.
 */
import { getRecentMentions } from "@/actions/search/search";
import { PostCollection } from "@/components/found_posts/post_collection";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import type { StoreState } from "@/state/types/store";

/**
 * Kept outside the component so that the collection gets the same function at each render.
 */
const getPostIds = (state: StoreState) => state.entities.search.results;

/** The posts of the team in which somebody means the user. */
export function RecentMentions() {
  const { dismissModal } = useScreen();
  useScreenEvents({ barButtons: { "close-settings": () => void dismissModal() } });
  return (
    <PostCollection
      list="mentions"
      getPostIds={getPostIds}
      load={getRecentMentions}
      noResults={{
        icon: { type: "ion", name: "ios-at" },
        title: { id: "mobile.recent_mentions.empty_title", defaultMessage: "No Recent Mentions" },
        description: {
          id: "mobile.recent_mentions.empty_description",
          defaultMessage:
            "Messages containing your username and other words that trigger mentions will appear here.",
        },
      }}
    />
  );
}
