/*
 * Checks that toError turns thrown texts, undefined and plain records into real errors with a
 * readable message.
 */
import { expect, it } from "vitest";
import { toError } from "@/utils/to_error";

it.each([
  ["a text", "Out of paper", { message: "Out of paper" }],
  ["nothing", undefined, { message: "undefined" }],
  ["a refusal", { message: "No", status_code: 403 }, { message: "No", status_code: 403 }],
  ["a record without words", { code: 7 }, { message: '{"code":7}', code: 7 }],
])("says in words what was thrown, be it %s", (_name, thrown, expected) => {
  // toMatchObject compares only the listed fields, so the error's stack does not matter.
  expect(toError(thrown)).toMatchObject(expected);
  expect(toError(thrown)).toBeInstanceOf(Error);
});
