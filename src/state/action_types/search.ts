/*
 * Names the search records. Of the four families, SEARCH_RECENT_MENTIONS is the one without a
 * RECEIVED_ record of its own here.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const SearchTypes = actionTypes({
  families: ["SEARCH_POSTS", "SEARCH_FLAGGED_POSTS", "SEARCH_PINNED_POSTS", "SEARCH_RECENT_MENTIONS"],
  records: [
    "REMOVE_SEARCH_PINNED_POSTS",
    "RECEIVED_SEARCH_POSTS",
    "RECEIVED_SEARCH_FLAGGED_POSTS",
    "RECEIVED_SEARCH_PINNED_POSTS",
    "RECEIVED_SEARCH_TERM",
    "REMOVE_SEARCH_POSTS",
    "REMOVE_SEARCH_TERM",
  ],
});
