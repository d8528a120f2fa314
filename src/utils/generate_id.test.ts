/*
 * Makes fifty ids and checks that no two are equal and that each has the prefix, version and
 * variant digits.
 */
import { expect, it } from "vitest";
import { generateId } from "@/utils/generate_id";

it("makes ids in the form of a version 4 UUID", () => {
  const ids = Array.from({ length: 50 }, generateId);
  expect(new Set(ids).size).toBe(50);
  for (const id of ids) {
    expect(id).toMatch(/^uid[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
  }
});
