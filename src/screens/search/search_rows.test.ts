/*
 * Checks which result rows come out for the states a search can be in, with no hints and no recent
 * searches so that nothing else is in the array.
 */
import { expect, test } from "vitest";
import { getSearchRows, type ResultsState } from "@/screens/search/search_rows";

const found = ["date-0-index-0", "post"];

test.each<[string, Partial<ResultsState>, string[]]>([
  ["a new search", { status: "started", foundRows: found }, ["searching"]],
  ["a further page", { status: "started", isGettingMore: true, foundRows: found }, found],
  ["nothing found", { status: "success" }, ["no results"]],
  ["nothing asked for", { status: "success", isEmpty: true }, []],
  ["a failure after a success", { status: "failure", foundRows: found }, found],
  ["a failure", { status: "failure" }, ["failure"]],
  ["no search", { status: "not_started", foundRows: found }, []],
])("%s shows what is known", (_case, state, expected) => {
  // The state of the case is spread last and replaces the defaults. The status has no default, so
  // a case must name one.
  const results = { isGettingMore: false, isEmpty: false, foundRows: [], ...state } as ResultsState;
  const keys = getSearchRows([], [], results).map(({ key }) => key);
  // The title is expected just when something follows it.
  expect(keys).toEqual(expected.length > 0 ? ["search_header.results", ...expected] : []);
});
