import { twoDigits } from "@/model/time/clock_time";

export interface CalendarMonth {
  year: number;
  /** Counted from 0. */
  month: number;
}

/** The months up to that of the date, the oldest first. */
export function listMonthsUntil(date: Date, count: number): CalendarMonth[] {
  return Array.from({ length: count }, (_, index) => {
    const first = new Date(date.getFullYear(), date.getMonth() - count + 1 + index, 1);
    return { year: first.getFullYear(), month: first.getMonth() };
  });
}

const SUNDAY_FIRST = new Set(["en", "ja", "ko", "pt-BR", "zh-TW"]);

/** The day with which a week begins where the language is spoken: 0 for Sunday, 1 for Monday. */
export const getFirstWeekday = (locale: string): number => (SUNDAY_FIRST.has(locale) ? 0 : 1);

/** The days of a month in weeks that begin on the given day, with 0 where another month has its days. */
export function listWeeks({ year, month }: CalendarMonth, firstWeekday: number): number[][] {
  const before = (new Date(year, month, 1).getDay() - firstWeekday + 7) % 7;
  const length = new Date(year, month + 1, 0).getDate();
  const weeks = Math.ceil((before + length) / 7);
  return Array.from({ length: weeks }, (_week, week) =>
    Array.from({ length: 7 }, (_day, place) => {
      const day = week * 7 + place - before + 1;
      return day >= 1 && day <= length ? day : 0;
    }),
  );
}

/** As "2020-03-05". */
export const toDateString = ({ year, month }: CalendarMonth, day: number): string =>
  `${year}-${twoDigits(month + 1)}-${twoDigits(day)}`;
