/*
 * Runs each stored interval through getEmailInterval with batching, without it, and with e-mails
 * disabled, where 0 is expected whatever is stored.
 */
import { expect, test } from "vitest";
import { getEmailInterval } from "@/screens/notification_settings_email/email_interval";

test.each([
  [-1, 900, 30],
  [0, 0, 0],
  [30, 30, 30],
  [900, 900, 30],
  [3600, 3600, 30],
])("a stored %d comes to %d where e-mails are gathered, and to %d elsewhere", (stored, gathered, single) => {
  expect(getEmailInterval(true, true, stored)).toBe(gathered);
  expect(getEmailInterval(true, false, stored)).toBe(single);
  expect(getEmailInterval(false, true, stored)).toBe(0);
});
