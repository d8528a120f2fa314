import { expect, test } from "vitest";
import { createProfilesSections, findProfiles } from "@/components/custom_list/profile_sections";
import type { UserRecord } from "@/model/types/users";

test("people stand under the letter of their first name, or else of their username", () => {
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

test("a search lists those first whose username begins with the term", () => {
  const people = ["zoe", "otto", "anna", "ottilie"].map((username) => ({ username, last_name: "Ottersen" }));
  const names = (term: string) => findProfiles(people as UserRecord[], term).map(({ username }) => username);
  expect(names("ott")).toEqual(["otto", "ottilie", "zoe", "anna"]);
  expect(names("otti")).toEqual(["ottilie"]);
});
