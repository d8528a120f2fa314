/*
 * Fixes how people are grouped by initial and in which order a search returns them, using small
 * records with just the fields that matter.
 */
import { expect, test } from "vitest";
import { createProfilesSections, findProfiles } from "@/components/custom_list/profile_sections";
import type { UserRecord } from "@/model/types/users";

test("people stand under the first letter of the name that is shown for them", () => {
  // The first name goes before the last name, and that before the username; empty strings are
  // passed over, so the fourth person stands under C.
  const people = [
    { first_name: "anna", last_name: "Zorn", username: "carl" },
    { first_name: "Bob" },
    { first_name: "ava" },
    { first_name: "", last_name: "", username: "carl" },
    { last_name: "Dahl", username: "carl" },
    { first_name: "Émile" },
    {},
  ];
  // Somebody without a name comes first under "#", and "É" is a section of its own.
  expect(createProfilesSections(people)).toEqual([
    { id: "#", data: [people[6]] },
    { id: "A", data: [people[0], people[2]] },
    { id: "B", data: [people[1]] },
    { id: "C", data: [people[3]] },
    { id: "D", data: [people[4]] },
    { id: "É", data: [people[5]] },
  ]);
});

test("a search lists those first whose username begins with the term", () => {
  const people = ["zoe", "otto", undefined, "ottilie"].map((username) => ({
    username,
    last_name: "Ottersen",
  }));
  const names = (term: string) => findProfiles(people as UserRecord[], term).map(({ username }) => username);
  // All four match "ott" through their last name, so the two usernames that begin with it move
  // ahead and the others keep their order. "otti" isn't in "Ottersen", which leaves one.
  expect(names("ott")).toEqual(["otto", "ottilie", "zoe", undefined]);
  expect(names("otti")).toEqual(["ottilie"]);
});
