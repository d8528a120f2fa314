/*
 * Checks that the files of a post come sorted, without ids that have no record, and that the same
 * array returns while the post's own files stay the same.
 */
import { expect, it } from "vitest";
import { makeGetFilesForPost } from "@/selectors/files";
import { keyById, seedState } from "@/state/seed_state";

const file = (id: string, name: string, create_at = 1) => ({
  id,
  name,
  create_at,
  extension: "txt",
  size: 1,
  mime_type: "text/plain",
});

/**
 * "first" is the oldest and leads despite its name; the other two share a time, and "file9"
 * precedes "file10" because digits compare as numbers.
 */
const seedFiles = (...others: ReturnType<typeof file>[]) =>
  seedState({
    files: {
      files: keyById(file("a", "file10"), file("b", "file9"), file("c", "first", 0), ...others),
      fileIdsByPostId: { p1: ["a", "b", "gone", "c"] },
    },
  });

it("gives a post's files in their order, and the same list while none of them changes", () => {
  const getFilesForPost = makeGetFilesForPost();
  const files = getFilesForPost(seedFiles(), "p1");
  expect(files.map(({ id }) => id)).toEqual(["c", "b", "a"]);
  const state = seedFiles(file("other", "other"));
  // seedFiles builds new records, so the earlier ones are put back: files count as unchanged only
  // when they are the same objects.
  Object.assign(state.entities.files.files, keyById(...files));
  expect(getFilesForPost(state, "p1")).toBe(files);
  expect(getFilesForPost(state, "p2")).toEqual([]);
});
