import { useEffect, useLayoutEffect, useRef, useState } from "react";
import {
  clearSearch,
  getMorePostsForSearch,
  handleSearchDraftChanged,
  removeSearchTerms,
  searchPostsWithParams,
} from "@/actions/search/search";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { RequestStatus } from "@/model/constants/request_status";
import { getUtcOffset } from "@/model/time/time_zone";
import type { RecentSearchTerm } from "@/model/types/search";
import { getCurrentTeamId } from "@/selectors/common";
import { showsArchivedChannels } from "@/selectors/general";
import { makeGetSearchResultRows } from "@/selectors/search_results";
import { getTimeZoneOfTimes } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";
import { createLiveText, useTextChange } from "@/utils/live_text";

const PAGE_SIZE = 20;

const NO_SEARCHES: RecentSearchTerm[] = [];
const NO_ROWS: string[] = [];

const getAnsweredTerms = (state: StoreState) =>
  state.entities.search.current[getCurrentTeamId(state)]?.params.terms;

/** The text of the search field, and what is found by it in the current team. */
export function useSearch(initialValue: string) {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const [text] = useState(() => createLiveText(initialValue));
  // A search that fails is here to be tried again, and gone when the screen is next opened.
  const [recent, setRecent] = useState(() => {
    const state = getState();
    return state.entities.search.recent[getCurrentTeamId(state)] ?? NO_SEARCHES;
  });
  const [getFoundRows] = useState(() => makeGetSearchResultRows());
  const [askedTerms, setAskedTerms] = useState<string>();
  const heldRows = useSelector(getFoundRows);
  // When a search fails, what an earlier one has found is still held.
  const foundRows = useSelector(getAnsweredTerms) === askedTerms ? heldRows : NO_ROWS;
  const { status } = useSelector((state) => state.requests.search.searchPosts);
  const isGettingMore = useSelector((state) => state.entities.search.isSearchGettingMore);

  const askedCount = useRef(0);
  /** How many searches there had been when the last answer came that still counts. */
  const [answered, setAnswered] = useState(0);

  const search = async (written: string, isOrSearch?: boolean) => {
    const state = getState();
    const terms = written.trim();
    text.set(`${terms} `);
    setAskedTerms(terms);
    if (terms !== "" && !recent.some((search) => search.terms === terms)) {
      setRecent([...recent, { terms, isOrSearch }]);
    }
    askedCount.current += 1;
    const question = askedCount.current;
    await dispatch(
      searchPostsWithParams(getCurrentTeamId(state), {
        terms,
        is_or_search: isOrSearch,
        time_zone_offset: getUtcOffset(getTimeZoneOfTimes(state)) * 60,
        page: 0,
        per_page: PAGE_SIZE,
        include_deleted_channels: showsArchivedChannels(state),
      }),
    );
    if (question === askedCount.current) {
      setAnswered(question);
    }
  };
  // Before anything is seen of what an earlier search has left.
  useLayoutEffect(() => {
    if (initialValue !== "") {
      void search(initialValue);
    }
  }, []);

  // Not at every key, which would show its character later.
  useEffect(() => () => void dispatch(handleSearchDraftChanged(text.get().text)), [dispatch, text]);
  useTextChange(text, (written) => {
    if (written === "" && status === RequestStatus.SUCCESS && !isGettingMore) {
      void dispatch(clearSearch());
    }
  });

  return {
    text,
    /** Whether somebody has gone on writing since the last search. */
    isWrittenOn: () => text.get().text.trim() !== askedTerms,
    recent,
    results: { status, isGettingMore, foundRows },
    answered,
    search,
    loadMore() {
      if (text.get().text !== "" && foundRows.length > 0) {
        void dispatch(getMorePostsForSearch());
      }
    },
    forget(search: RecentSearchTerm) {
      setRecent(recent.filter((held) => held !== search));
      dispatch(removeSearchTerms(getCurrentTeamId(getState()), search.terms));
    },
  };
}
