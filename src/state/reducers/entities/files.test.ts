/*
 * Checks how files and the list of a post's files change together. A file record has two sources,
 * the copy inside a post and a load of its own, and the load counts for more. A post's list of
 * ids, on the other hand, follows the latest post.
 */
import { expect, test } from "vitest";
import type { FileInfoRecord, FilesState } from "@/model/types/files";
import { filesReducer } from "@/state/reducers/entities/files";
import { buildPost } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";

const file = (id: string, name = ""): FileInfoRecord => ({ id, name, extension: "", size: 1, mime_type: "" });

/**
 * Sends the same post each time, so a second call stands for a newer version of it; without files,
 * its list becomes empty.
 */
const withFiles = (...files: FileInfoRecord[]): ActionRecord => ({
  type: "RECEIVED_POST",
  data: buildPost({ id: "post", metadata: { files } }),
});

// In the first case the second post names `a` alone: `b` leaves the post's list, but its record
// stays, and `a` keeps the name `first`. The deletion goes by `file_ids` of the deleted post, so
// `b` survives there too, although the post's own entry goes.
test.each<[string, ActionRecord[], Partial<FilesState>]>([
  [
    "a post's copy of a file never replaces the held record, but its list counts",
    [withFiles(file("a", "first"), file("b")), withFiles(file("a", "second"))],
    { files: { a: file("a", "first"), b: file("b") }, fileIdsByPostId: { post: ["a"] } },
  ],
  [
    "a load replaces the held record",
    [
      withFiles(file("a", "first")),
      { type: "RECEIVED_FILES_FOR_POST", postId: "post", data: [file("a", "second")] },
    ],
    { files: { a: file("a", "second") } },
  ],
  [
    "an upload belongs to no post yet",
    [{ type: "RECEIVED_UPLOAD_FILES", channelId: "town", rootId: "", data: [file("a")] }],
    { files: { a: file("a") }, fileIdsByPostId: {} },
  ],
  ["a post may have lost its files", [withFiles(file("a")), withFiles()], { fileIdsByPostId: { post: [] } }],
  [
    "a deleted post takes the files along that it names",
    [
      withFiles(file("a"), file("b")),
      { type: "POST_DELETED", data: buildPost({ id: "post", file_ids: ["a"] }) },
    ],
    { files: { b: file("b") }, fileIdsByPostId: {} },
  ],
  [
    "a logout leaves none",
    [
      withFiles(file("a")),
      { type: "RECEIVED_FILE_PUBLIC_LINK", data: { link: "https://a" } },
      { type: "LOGOUT_SUCCESS" },
    ],
    { files: {}, fileIdsByPostId: {}, filePublicLink: null },
  ],
])("%s", (_rule, records, expected) => {
  const state = records.reduce<FilesState | undefined>(filesReducer, undefined);
  // Each case names just the slices it is about. The others are filled in from the state itself
  // and so can't fail.
  expect(state).toEqual({ ...state, ...expected });
});
