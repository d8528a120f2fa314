/*
 * Holds the state of a gif picker: app properties, categories, searches and a cache of gif
 * records. Search results are kept per search text, and handlers change them through
 * updateResults, or through receiveResults when an answer has come in and ends the fetch. Results
 * and pages carry gif ids only, while the records themselves reach the cache by a separate action.
 */
import { combineReducers } from "redux";
import type { GifRecord, GifSearchResults, GifsState } from "@/model/types/emojis";
import { GifTypes } from "@/state/action_types/gifs";
import { createLastingReducer, NOTHING } from "@/state/reducers/create_reducer";
import { getOwn, withItems } from "@/state/reducers/records";

const getId = (gif: GifRecord) => gif.gfyId;

/**
 * A missing id, or a width or height that is missing or 0, rules a gif out.
 */
const isDrawable = (gif: GifRecord) => Boolean(gif.gfyId && gif.width && gif.height);

type Search = GifsState["search"];

function updateResults(
  state: Search,
  searchText: string,
  update: (results: GifSearchResults) => GifSearchResults,
): Search {
  // Before the first search there is no table, and a text met for the first time starts from an
  // empty record. Results of other texts are carried over untouched.
  const { resultsByTerm = {} } = state;
  const results = update(getOwn(resultsByTerm, searchText) ?? {});
  return { ...state, resultsByTerm: { ...resultsByTerm, [searchText]: results } };
}

/** Also makes the text the one that is searched for. */
function receiveResults(
  state: Search,
  searchText: string,
  update: (results: GifSearchResults) => GifSearchResults,
): Search {
  // The order of the spreads matters: held fields come first, then the end of the fetch, then the
  // fields from update, which win. The callback gets the results as they were before, so it can
  // add to the held items.
  return updateResults({ ...state, searchText }, searchText, (results) => ({
    ...results,
    isFetching: false,
    ...update(results),
  }));
}

/**
 * Appends the drawable gifs in the order received and does not compare them with ids already held.
 */
function addItems({ items = [] }: GifSearchResults, gifs: GifRecord[]): string[] {
  return [...items, ...gifs.filter(isDrawable).map(getId)];
}

const selectText = (state: Search, { searchText }: { searchText: string }): Search => ({
  ...state,
  searchText,
});

const app = createLastingReducer<GifsState["app"]>(NOTHING, {
  [GifTypes.SAVE_APP_PROPS]: (state, { props }) => ({ ...state, ...props }),
});

const categories = createLastingReducer<GifsState["categories"]>(NOTHING, {
  [GifTypes.REQUEST_CATEGORIES_LIST]: (state) => ({ ...state, isFetching: true }),
  [GifTypes.CATEGORIES_LIST_FAILURE]: (state) => ({ ...state, isFetching: false }),
  // The list grows with each batch, while tagsDict is built anew from the latest batch. After
  // "happy" and then "sad" the list has both and the look-up only "sad".
  [GifTypes.CATEGORIES_LIST_RECEIVED]: ({ tagsList = [], ...state }, { cursor, tags }) => {
    // Only the first gif of a tag is looked at, as its picture stands for the tag. A tag with no
    // gif, or whose first gif has no width, is dropped.
    const received = tags.flatMap(({ tag, gfycats: [first] }) =>
      first?.width ? [{ tagName: tag, gfyId: first.gfyId }] : [],
    );
    return {
      ...state,
      tagsList: [...tagsList, ...received],
      tagsDict: Object.fromEntries(received.map(({ tagName }) => [tagName, true])),
      cursor,
      hasMore: Boolean(cursor),
      isFetching: false,
    };
  },
});

const search = createLastingReducer<Search>(NOTHING, {
  [GifTypes.SELECT_SEARCH_TEXT]: selectText,
  [GifTypes.UPDATE_SEARCH_TEXT]: selectText,
  [GifTypes.SAVE_SEARCH_BAR_TEXT]: (state, { searchBarText }) => ({ ...state, searchBarText }),
  [GifTypes.SAVE_SEARCH_SCROLL_POSITION]: (state, { scrollPosition }) => ({ ...state, scrollPosition }),
  [GifTypes.SAVE_SEARCH_PRIOR_LOCATION]: (state, { priorLocation }) => ({ ...state, priorLocation }),
  // Drops the results of all texts, not just those of the current one.
  [GifTypes.CLEAR_SEARCH_RESULTS]: (state) => ({ ...state, searchText: "", resultsByTerm: {} }),
  // The items stay in place and are only marked as outdated, until the next request for the text
  // takes the mark away.
  [GifTypes.INVALIDATE_SEARCH_TEXT]: (state, { searchText }) =>
    updateResults(state, searchText, (results) => ({ ...results, didInvalidate: true })),
  // The empty pages object stands before the held results, so it counts only when none are held
  // and a further request keeps the earlier pages. The two flags stand after them and win.
  [GifTypes.REQUEST_SEARCH]: (state, { searchText }) =>
    updateResults(state, searchText, (results) => ({
      pages: {},
      ...results,
      isFetching: true,
      didInvalidate: false,
    })),
  // The sum takes the drawable items held so far plus the whole new page. With 4 found and 1 held,
  // a page of 2 gives 3 and more remain, while a page of 3 gives 4 and ends the search. The page
  // entry lists the ids of undrawable gifs too.
  [GifTypes.RECEIVE_SEARCH]: (state, { searchText, gfycats, count, found, start, currentPage, cursor }) =>
    receiveResults(state, searchText, (results) => ({
      items: addItems(results, gfycats),
      moreRemaining: (results.items?.length ?? 0) + gfycats.length < found,
      count,
      found,
      start,
      currentPage,
      cursor,
      pages: { ...results.pages, [currentPage]: gfycats.map(getId) },
    })),
  // There is no total to count against here, so the cursor alone tells whether more can be loaded.
  [GifTypes.RECEIVE_CATEGORY_SEARCH]: (state, { searchText, gfycats, cursor }) =>
    receiveResults(state, searchText, (results) => ({
      items: addItems(results, gfycats),
      moreRemaining: Boolean(cursor),
      cursor,
    })),
  // Items already shown stay; only the wish for more ends.
  [GifTypes.RECEIVE_SEARCH_END]: (state, { searchText }) =>
    receiveResults(state, searchText, () => ({ moreRemaining: false })),
  [GifTypes.SEARCH_FAILURE]: (state, { searchText }) =>
    receiveResults(state, searchText, () => ({
      items: [],
      moreRemaining: false,
      count: 0,
      found: 0,
      start: 0,
      isEmpty: true,
    })),
});

const cache = createLastingReducer<GifsState["cache"]>(NOTHING, {
  // The table may not exist yet, hence the empty fallback. Storing gifs also ends the update.
  [GifTypes.CACHE_GIFS]: (state, { gifs }) => ({
    ...state,
    gifs: withItems(state.gifs ?? {}, gifs, getId),
    updating: false,
  }),
  [GifTypes.CACHE_REQUEST]: (state, { payload }) => ({ ...state, ...payload }),
});

export const gifsReducer = combineReducers({ app, categories, search, cache });
