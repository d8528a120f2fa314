import type { ListItem } from "@/components/custom_list/list_item";
import { createPages, type LoadPage, type Pages } from "@/components/custom_list/pages";
import { General } from "@/model/constants/general";
import { createLiveValue } from "@/utils/live_value";

/**
 * The pages of a list, and those of a search while there is a term. `find` gets the term in lower case; without it
 * the term is for the caller, who looks through what is loaded.
 */
export function createSearchedPages<Item extends ListItem, Place, FoundPlace>(
  load: LoadPage<Item, Place>,
  find?: (term: string) => LoadPage<Item, FoundPlace>,
) {
  const browsed: Pages<Item> = createPages(load);
  const lookedThrough: Pages<Item> = { ...browsed, loadMore: () => {} };
  const shown = createLiveValue({ term: "", pages: browsed });
  let delay: ReturnType<typeof setTimeout> | undefined;

  return {
    shown,
    start: browsed.start,
    stop: () => clearTimeout(delay),
    /** What was found for the term before stands in for the answer, so show only what matches the new one. */
    search(term: string): void {
      clearTimeout(delay);
      if (term === "" || !find) {
        shown.set({ term, pages: term === "" ? browsed : lookedThrough });
        return;
      }
      const last = shown.get().pages;
      const found = createPages(find(term.toLowerCase()), last === browsed ? [] : last.get().items);
      // An earlier search that is answered only now finds nobody listening.
      shown.set({ term, pages: found });
      delay = setTimeout(found.start, General.SEARCH_TIMEOUT_MILLISECONDS);
    },
  };
}
