import { getKey, type ListItem } from "@/components/custom_list/list_item";
import type { ActionResult } from "@/state/types/actions";
import { createLiveValue, type LiveValue } from "@/utils/live_value";

/** A part of a list that the server gives at once. */
export interface Page<Item, Place> {
  items: readonly Item[];
  /** Where the next page begins; there is none after the last one. */
  next?: Place;
  hasFailed?: boolean;
}

/** Asks for the page at a place, or for the first one. */
export type LoadPage<Item, Place = unknown> = (place?: Place) => Promise<Page<Item, Place>>;

type Ask<Item, Args extends unknown[]> = (...args: Args) => Promise<ActionResult<readonly Item[]>>;

/** Pages that the server counts from 0. Only an empty one is the last: people that are left out make others short. */
export const byNumber =
  <Item>(ask: Ask<Item, [page: number]>): LoadPage<Item, number> =>
  async (page = 0) => {
    const { data } = await ask(page);
    if (!data) {
      return { items: [], next: page, hasFailed: true };
    }
    return { items: data, next: data.length > 0 ? page + 1 : undefined };
  };

/** For answers that hold all there is. */
export const inOnePage =
  <Item>(ask: Ask<Item, []>): LoadPage<Item, never> =>
  async () => {
    const { data } = await ask();
    return { items: data ?? [], hasFailed: !data };
  };

/** "idle" means that more may follow, "waiting" that nothing has been asked for yet. */
export type PagesStatus = "waiting" | "loading" | "refreshing" | "idle" | "failed" | "complete";

export interface PagesState<Item> {
  items: readonly Item[];
  status: PagesStatus;
}

/** None of these does anything while a page is on its way. */
export interface PageCalls {
  start(): void;
  /** Asks for the next page if there is one. */
  loadMore(): void;
  /** Begins anew; what is shown stays until the first page has come. */
  refresh(): void;
  /** Goes on after a failure. */
  retry(): void;
}

export interface Pages<Item> extends PageCalls, Omit<LiveValue<PagesState<Item>>, "set"> {}

/** What a list holds moves on between two answers, so that a page may repeat some of the one before. */
function addNew<Item extends ListItem>(held: readonly Item[], items: readonly Item[]): readonly Item[] {
  const keys = new Set(held.map(getKey));
  return [...held, ...items.filter((item) => !keys.has(getKey(item)))];
}

/** A list that grows page by page. `before` stands in for it until the first answer. */
export function createPages<Item extends ListItem, Place>(
  load: LoadPage<Item, Place>,
  before: readonly Item[] = [],
): Pages<Item> {
  const { get, set, subscribe } = createLiveValue<PagesState<Item>>({ items: before, status: "waiting" });
  let loaded: readonly Item[] = [];
  let next: Place | undefined;

  const ask = async (place: Place | undefined, status: "loading" | "refreshing") => {
    if (get().status === "loading" || get().status === "refreshing") {
      return;
    }
    set({ ...get(), status });
    const { items, hasFailed, ...page } = await load(place);
    next = page.next;
    if (!hasFailed) {
      loaded = place === undefined ? items : addNew(loaded, items);
    }
    const rest = next === undefined ? "complete" : "idle";
    set({ items: loaded, status: hasFailed ? "failed" : rest });
  };
  const start = () => void ask(undefined, "loading");
  const loadMore = () => {
    if (get().status === "idle" || get().status === "failed") {
      void ask(next, "loading");
    }
  };
  return {
    get,
    subscribe,
    start,
    loadMore,
    refresh: () => void ask(undefined, "refreshing"),
    retry: () => (loaded.length > 0 ? loadMore() : start()),
  };
}
