import { useEffect, useEffectEvent, useLayoutEffect, useState } from "react";
import { useDispatch, useSelector, useStore } from "react-redux";
import {
  clearSearch,
  getMorePostsForSearch,
  handleSearchDraftChanged,
  removeSearchTerms,
  searchPostsWithParams,
} from "@/actions/search/search";
import { RequestStatus } from "@/model/constants/request_status";
import { getUtcOffset } from "@/model/time/time_zone";
import type { RecentSearchTerm } from "@/model/types/search";
import { getCurrentTeamId } from "@/selectors/common";
import { showsArchivedChannels } from "@/selectors/general";
import { makeGetSearchResultRows } from "@/selectors/search_results";
import { getTimeZoneOfTimes } from "@/selectors/users";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { createLiveText, useTextChange } from "@/utils/live_text";

const PAGE_SIZE = 20;
/** The results are drawn before the list moves to them. */
const DRAWING_MS = 250;

const NO_SEARCHES: RecentSearchTerm[] = [];

interface SearchEvents {
  /** An answer has come, and had the time to be drawn. */
  onAnswer: () => void;
  onClear: () => void;
}

/** The text of the search field, and what is found by it in the current team. */
export function useSearch(initialValue: string, { onAnswer, onClear }: SearchEvents) {
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<StoreState>();
  const [text] = useState(() => createLiveText(initialValue));
  // A search that fails is here to be tried again, and gone when the screen is next opened.
  const [recent, setRecent] = useState(() => {
    const state = getState();
    return state.entities.search.recent[getCurrentTeamId(state)] ?? NO_SEARCHES;
  });
  const [getFoundRows] = useState(() => makeGetSearchResultRows());
  const foundRows = useSelector(getFoundRows);
  const { status } = useSelector((state: StoreState) => state.requests.search.searchPosts);
  const isGettingMore = useSelector((state: StoreState) => state.entities.search.isSearchGettingMore);

  const [answers, setAnswers] = useState(0);
  const showAnswer = useEffectEvent(onAnswer);
  useEffect(() => {
    if (answers > 0) {
      const timer = setTimeout(() => showAnswer(), DRAWING_MS);
      return () => clearTimeout(timer);
    }
  }, [answers]);

  const search = async (written: string, isOrSearch?: boolean) => {
    const state = getState();
    const terms = written.trim();
    text.set(`${terms} `);
    if (terms !== "" && !recent.some((search) => search.terms === terms)) {
      setRecent([...recent, { terms, isOrSearch }]);
    }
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
    setAnswers((count) => count + 1);
  };
  const start = useEffectEvent(() => {
    if (initialValue !== "") {
      void search(initialValue);
    }
  });
  // Before anything is seen of what an earlier search has left.
  useLayoutEffect(() => start(), []);

  useTextChange(text, (written) => {
    dispatch(handleSearchDraftChanged(written));
    if (written === "" && status === RequestStatus.SUCCESS && !isGettingMore) {
      void dispatch(clearSearch());
      onClear();
    }
  });

  return {
    text,
    recent,
    results: { status, isGettingMore, foundRows },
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
