/*
 * Checks which rows of a post list count as posts, and which ids a combined row stands for.
 */
import { expect, it } from "vitest";
import { getLastPostIndex, isCombinedUserActivityPost } from "@/model/posts/post_list_items";
import { getFirstPostId, getLastPostId } from "@/unused/model/posts";

it("finds the outermost posts among the rows of a list", () => {
  const rows = ["start-of-new-messages", "user-activity-a_b", "c", "user-activity-d_e", "date-5"];
  // Combined rows are opened for their outer ids, and the date line at the end is passed over,
  // hence 3.
  expect([getFirstPostId(rows), getLastPostId(rows), getLastPostIndex(rows)]).toEqual(["a", "e", 3]);
  expect([getFirstPostId(["date-5"]), getLastPostId([]), getLastPostIndex(["x", "date-5"])]).toEqual([
    "",
    "",
    0,
  ]);
});

it("takes only whole lists of ids for combined rows", () => {
  const ids = [
    "user-activity-a",
    "user-activity-a_b",
    "user-activity-",
    "user-activity-a__b",
    "user-activity-a_",
    "a",
  ];
  // Each underscore must stand between two ids that aren't empty.
  expect(ids.filter(isCombinedUserActivityPost)).toEqual(["user-activity-a", "user-activity-a_b"]);
});
