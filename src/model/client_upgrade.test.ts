/*
 * Pins how checkUpgradeType ranks the running version against a server's oldest and newest ones.
 */
import { expect, test, vi } from "vitest";

import { checkUpgradeType } from "@/model/client_upgrade";

// The beta check comes first, so 1.5.0 above a newest 1.4.0 is a beta despite a minimum of 1.6.0.
// The can_upgrade row needs BuildConfig.EnableForceMobileClientUpgrade to be off.
test.each([
  ["1.2.0", "1.3.0", "1.4.0", "must_upgrade"],
  ["1.2.0", "", "1.4.0", "can_upgrade"],
  ["1.2.0", "1.0.0", "", "no_upgrade"],
  ["1.4.0", "1.4.0", "1.4.0", "no_upgrade"],
  ["1.5.0", "", "1.4.0", "is_beta"],
  ["1.5.0", "1.6.0", "1.4.0", "is_beta"],
  ["1.10.0", "1.9.0", "1.10.0-rc.1", "is_beta"],
])("%s with the oldest version %s and the newest %s: %s", (current, minimum, latest, type) => {
  expect(checkUpgradeType(current, minimum, latest)).toBe(type);
});

test("a version that isn't one is reported and counts for nothing", () => {
  const onError = vi.fn();
  expect(checkUpgradeType("1.2.0", "", "next", onError)).toBe("no_upgrade");
  expect(onError).toHaveBeenCalledWith({ message: '"next" is not a version.' });
});
