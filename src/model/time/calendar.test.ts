import { expect, test } from "vitest";
import { listMonthsUntil, listWeeks, toDateString } from "./calendar";

test("lists months across the turn of the year, also from a day that not every month has", () => {
  const months = listMonthsUntil(new Date(2020, 2, 31), 4);
  expect(months.map((month) => toDateString(month, 5))).toEqual([
    "2019-12-05",
    "2020-01-05",
    "2020-02-05",
    "2020-03-05",
  ]);
});

test("puts each day of a month below its weekday", () => {
  const weeks = listWeeks({ year: 2020, month: 1 });
  expect(weeks[0]).toEqual([0, 0, 0, 0, 0, 0, 1]);
  expect(weeks.at(-1)).toEqual([23, 24, 25, 26, 27, 28, 29]);
});
