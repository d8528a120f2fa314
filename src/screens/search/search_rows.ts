/*
 * Turns hints, recent searches and the state of the current search into the flat array of rows
 * that the search list draws. It is a pure function of its arguments, which is why it can be
 * tested without a screen. The results part is settled first, as either one notice, the found rows
 * or nothing, and titles are put in only over groups that have rows.
 */
import type { MessageDescriptor } from "@/i18n/message";
import { RequestStatus } from "@/model/constants/request_status";
import type { RecentSearchTerm } from "@/model/types/search";
import type { SearchModifier } from "@/screens/search/search_modifiers";
import type { RequestStatusValue } from "@/state/types/requests";

type Notice = "searching" | "failure" | "no results";

interface Content {
  title: { title: MessageDescriptor };
  modifier: { modifier: SearchModifier; isFirst: boolean };
  recent: { search: RecentSearchTerm; isFirst: boolean };
  /** The line of a day, or a post. */
  found: object;
  notice: { notice: Notice };
}

/**
 * Makes a union with one member for each entry of Content, such as a kind of "notice" together
 * with a notice. A kind can't be paired with the fields of another.
 */
export type SearchRow = {
  [Kind in keyof Content]: { kind: Kind; key: string } & Content[Kind];
}[keyof Content];

/**
 * Both the translation id of the title and the key by which the screen finds where the results
 * begin.
 */
export const RESULTS = "search_header.results";

function toTitle(id: string, defaultMessage: string): SearchRow {
  return { kind: "title", key: id, title: { id, defaultMessage } };
}

export interface ResultsState {
  status: RequestStatusValue;
  isGettingMore: boolean;
  foundRows: readonly string[];
  /** Nothing is written in the field. */
  isEmpty: boolean;
}

/** What stands in the place of posts, if anything does. */
function getNotice({ status, isGettingMore, foundRows, isEmpty }: ResultsState): Notice | undefined {
  // Comes before the look at the rows: a new search hides the old results at once, while a further
  // page leaves them standing.
  if (status === RequestStatus.STARTED && !isGettingMore) {
    return "searching";
  }
  // Rows that are held win over a failure, so a page that couldn't be loaded doesn't take away
  // those before it.
  if (foundRows.length > 0) {
    return undefined;
  }
  if (status === RequestStatus.FAILURE) {
    return "failure";
  }
  // An emptied field after a success gives no notice, since nothing is being asked.
  return status === RequestStatus.SUCCESS && !isEmpty ? "no results" : undefined;
}

const hasResults = ({ status }: ResultsState) =>
  status !== RequestStatus.NOT_STARTED && status !== RequestStatus.CANCELLED;

function getResultRows(results: ResultsState): SearchRow[] {
  const notice = getNotice(results);
  if (notice) {
    return [{ kind: "notice", key: notice, notice }];
  }
  // Found rows can still be held when no search counts any more; before a search and after a
  // cancelled one they are left out.
  return hasResults(results) ? results.foundRows.map((id) => ({ kind: "found", key: id })) : [];
}

/** Everything below the search field, from top to bottom. */
export function getSearchRows(
  modifiers: readonly SearchModifier[],
  recent: readonly RecentSearchTerm[],
  results: ResultsState,
): SearchRow[] {
  const hints = modifiers.map((modifier, place): SearchRow => {
    return { kind: "modifier", key: `modifier-${modifier.value}`, modifier, isFirst: place === 0 };
  });
  // Keyed by terms, so these must not occur twice. useSearch keeps to that by not adding terms it
  // already has.
  const searches = recent.map((search, place): SearchRow => {
    return { kind: "recent", key: `recent-${search.terms}`, search, isFirst: place === 0 };
  });
  const found = getResultRows(results);
  return [
    ...hints,
    ...(searches.length > 0 ? [toTitle("mobile.search.recent_title", "Recent Searches")] : []),
    ...searches,
    ...(found.length > 0 ? [toTitle(RESULTS, "Search Results")] : []),
    ...found,
  ];
}
