/*
 * Names the records of the GIF search. SEARCH expands to SEARCH_REQUEST, which is another record
 * than REQUEST_SEARCH, and the category list is no family, so its three records are written out
 * one by one.
 */
import { actionTypes } from "@/state/action_types/action_types";

export const GifTypes = actionTypes({
  families: ["SEARCH", "SEARCH_BY_ID"],
  records: [
    "SAVE_APP_PROPS",
    "SELECT_SEARCH_TEXT",
    "INVALIDATE_SEARCH_TEXT",
    "REQUEST_SEARCH",
    "RECEIVE_SEARCH",
    "RECEIVE_SEARCH_END",
    "RECEIVE_CATEGORY_SEARCH",
    "CLEAR_SEARCH_RESULTS",
    "SAVE_SEARCH_SCROLL_POSITION",
    "SAVE_SEARCH_PRIOR_LOCATION",
    "UPDATE_SEARCH_TEXT",
    "SAVE_SEARCH_BAR_TEXT",
    "REQUEST_CATEGORIES_LIST",
    "CATEGORIES_LIST_RECEIVED",
    "CATEGORIES_LIST_FAILURE",
    "CACHE_GIFS",
    "CACHE_REQUEST",
  ],
});
