import { createReducer } from "@/state/reducers/create_reducer";
import type { SearchState } from "@/state/types/search";

const initialState: SearchState = {
  results: [],
  matches: {},
  flagged: [],
  pinned: {},
  recent: {},
  current: {},
  isSearchingTerm: false,
  isSearchGettingMore: false,
};

export const searchReducer = createReducer(initialState, {});
