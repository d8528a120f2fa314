import { useEffect, useState } from "react";
import type { ListItem } from "@/components/custom_list/list_item";
import type { LoadPage, PageCalls, PagesState } from "@/components/custom_list/pages";
import { createSearchedPages } from "@/components/custom_list/searched_pages";
import { useLiveValue } from "@/utils/live_value";

export interface SearchedPages<Item> extends PagesState<Item>, PageCalls {
  /** As typed; empty while there is no search. */
  term: string;
  search: (term: string) => void;
}

/** The pages that a screen shows, from the moment it opens. It goes on with the functions that it gave first. */
export function usePages<Item extends ListItem, Place, FoundPlace>(
  load: LoadPage<Item, Place>,
  find?: (term: string) => LoadPage<Item, FoundPlace>,
): SearchedPages<Item> {
  const [{ shown, start, stop, search }] = useState(() => createSearchedPages(load, find));
  const { term, pages } = useLiveValue(shown);
  const { items, status } = useLiveValue(pages);
  useEffect(() => {
    start();
    return stop;
  }, [start, stop]);
  // No page is asked for while the user looks through those that are here.
  const isAllThereIs = term !== "" && !find && status === "idle";
  const { loadMore, refresh, retry } = pages;
  return {
    term,
    search,
    items,
    status: isAllThereIs ? "complete" : status,
    start,
    loadMore,
    refresh,
    retry,
  };
}
