/*
 * Checks that versions are compared number by number and not as text: 10.0.0 satisfies 5.10, and
 * an empty version fails even against 0.
 */
import { expect, it } from "vitest";
import { isMinimumServerVersion } from "@/model/server_version";

it.each([
  ["5.12.0.5.12.0.abc.false", [5, 12], true],
  ["5.9.3", [5, 10], false],
  ["10.0.0", [5, 10], true],
  ["4.8.0.dev", [4, 8, 0], true],
  ["4.8.1", [4, 8, 2], false],
  ["5", [5], true],
  ["", [0], false],
] as const)("compares the version %j with %j by its numbers", (version, [major, minor, dot], expected) => {
  expect(isMinimumServerVersion(version, major, minor, dot)).toBe(expected);
});
