/*
 * Checks how `createProfilesSections` groups people and orders the groups.
 */
import { expect, test } from "vitest";
import { createProfilesSections } from "@/components/user_list/profile_sections";

test("people stand under the letter of their first name, or else of their username", () => {
  // All share one username, so the empty name must land under "C". "É" comes last because its code
  // is higher than "Z".
  const people = ["anna", "Bob", "ava", "", "Émile"].map((first_name) => ({ first_name, username: "carl" }));
  const sections = createProfilesSections(people).map(({ id, data }) => [
    id,
    data.map(({ first_name }) => first_name),
  ]);
  expect(sections).toEqual([
    ["A", ["anna", "ava"]],
    ["B", ["Bob"]],
    ["C", [""]],
    ["É", ["Émile"]],
  ]);
});
