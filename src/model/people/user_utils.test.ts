/*
 * Checks how people are named, searched for and matched to roles, with the expectations pinning
 * down fallbacks, prefixes and blanks.
 */
import { expect, it } from "vitest";
import {
  displayUsername,
  filterProfilesMatchingTerm,
  getSuggestionsSplitBy,
  isAdmin,
} from "@/model/people/user_utils";
import { buildUser } from "@/state/seed_state";

it.each([
  [{ first_name: "Ada", last_name: "Byron" }, "Ada Byron"],
  [{ last_name: "Byron" }, "Byron"],
  [{ first_name: " ", last_name: " " }, "ada"],
])("shows a user with %j as %j", (names, expected) => {
  // The setting is ignored, so the nickname must not show under any of these four.
  for (const setting of [undefined, "username", "full_name", "nickname_full_name"]) {
    expect(displayUsername(buildUser({ id: "ada", nickname: "Countess", ...names }), setting)).toBe(expected);
  }
});

it("calls an unknown user someone, unless the caller wants nothing", () => {
  expect(displayUsername(undefined, "username")).toBe("Someone");
  expect(displayUsername(undefined, "username", false)).toBe("");
});

it("splits a term into what a search may begin with", () => {
  // The first suffix comes once; each later one comes with its separator and without it, unless
  // the separator is a blank.
  expect(getSuggestionsSplitBy("a.b.c", ".")).toEqual(["a.b.c", ".b.c", "b.c", ".c", "c"]);
  expect(getSuggestionsSplitBy("a b", " ")).toEqual(["a b", "b"]);
});

it("finds users by the beginnings of their names and addresses", () => {
  const ada = buildUser({
    id: "1",
    username: "ab.cd",
    first_name: "Ada",
    last_name: "Byron",
    email: "x@post.org",
  });
  const other = buildUser({ id: "2", username: "zoe", email: "zoe@example.com" });
  const find = (term: string) => filterProfilesMatchingTerm([ada, undefined, other], term);
  for (const term of ["@AB", "cd", ".c", "byr", "ada b", "post.o", "x@"]) {
    expect(find(term), term).toEqual([ada]);
  }
  // Texts match by their beginning only: "d" stands inside "ab.cd" and "ada" but begins nothing.
  expect(find("d")).toEqual([]);
  // The leading "@" is dropped, and the empty term left over begins every text; the undefined
  // entry still stays out.
  expect(find("@")).toEqual([ada, other]);
});

it("takes only whole words for roles", () => {
  expect(isAdmin("system_user team_admin")).toBe(true);
  expect(isAdmin("system_administrator")).toBe(false);
});
