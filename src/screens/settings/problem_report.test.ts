/*
 * Reads the body back out of the mail link and compares it with the expected report. The "&" in
 * the subject shows that it is encoded, and two entries of 1000 characters each show that the
 * older one gives way.
 */
import { expect, test } from "vitest";
import { getReportLink } from "@/screens/settings/problem_report";

const entry = (message: string, stack?: string) => ({
  displayable: false,
  date: "Today",
  error: { message, stack },
});
const read = (link: string) => new URL(link).searchParams.get("body");

test.each([
  ["nothing", [], ""],
  ["two errors, the older first", [entry("One", "at a"), entry("Two")], "Today\nOne\nat a\n\nToday\nTwo\n"],
  [
    "only what fits, the newest",
    [entry("Old", "x".repeat(990)), entry("New", "y".repeat(990))],
    `Today\nNew\n${"y".repeat(990)}`,
  ],
  ["half a sign", [entry("\ud83d"), { ...entry(""), error: null }], "Today\n?\n\n\nToday\n\n"],
])("a report holds %s", (_what, errors, body) => {
  expect(read(getReportLink("Help & more", errors))).toBe(body);
});
