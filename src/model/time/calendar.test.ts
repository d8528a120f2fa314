/*
 * Pins down the month list and the week grid at their edges.
 */
import { expect, test } from "vitest";
import { getFirstWeekday, listMonthsUntil, listWeeks, toDateString } from "./calendar";

// Going back a month from 31 March with the day kept would give 31 February, which Date rolls over
// into March.
test("lists months across the turn of the year, also from a day that not every month has", () => {
  const months = listMonthsUntil(new Date(2020, 2, 31), 4);
  expect(months.map((month) => toDateString(month, 5))).toEqual([
    "2019-12-05",
    "2020-01-05",
    "2020-02-05",
    "2020-03-05",
  ]);
});

// February 2020 began on a Saturday: six blanks precede it in weeks from Sunday, five in weeks
// from Monday.
test.each([
  ["en", [0, 0, 0, 0, 0, 0, 1], [23, 24, 25, 26, 27, 28, 29]],
  ["de", [0, 0, 0, 0, 0, 1, 2], [24, 25, 26, 27, 28, 29, 0]],
])("puts each day of a month below its weekday in %s", (locale, first, last) => {
  const weeks = listWeeks({ year: 2020, month: 1 }, getFirstWeekday(locale));
  expect([weeks[0], weeks.at(-1)]).toEqual([first, last]);
});
