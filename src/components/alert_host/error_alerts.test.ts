/*
 * Checks which errors are shown in their own words and which give way to the fallback, read from
 * the shared list of alerts.
 */
import { beforeEach, expect, it } from "vitest";
import { invalidResponse } from "@/client/client_error";
import { alerts } from "@/components/alert_host/alert";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { getFormatter } from "@/i18n/formatter";

beforeEach(() => {
  // The list outlives a test, so alerts left by an earlier row would show up in the next.
  alerts.set([]);
});

const getShown = () => alerts.get().map(({ title, message }) => [title, message]);

it.each([
  [{ message: "The channel is full." }, "The channel is full."],
  [{ message: "Network request failed" }, "We couldn't join Town."],
  [invalidResponse("https://a.example", "https://a.example/api"), "We couldn't join Town."],
  [undefined, "We couldn't join Town."],
])("for the error %j shows %j", (error, expected) => {
  // The expected text comes from `defaultMessage`, with `name` filled in.
  const fallback = { id: "missing", defaultMessage: "We couldn't join {name}." };
  alertErrorWithFallback(getFormatter("en"), error, fallback, { name: "Town" });
  expect(getShown()).toEqual([["", expected]]);
});
