/*
 * Tests drafts through the whole viewsReducer rather than through single handlers, so that the
 * channel and thread reducers both see every record, as they do in the app. Each case folds a few
 * records over the initial state and compares the resulting drafts. The helpers attach files to
 * the draft of channel c1 and read them back, and the table of cases continues from two files, a
 * and b, that are still uploading.
 */
import { describe, expect, test } from "vitest";
import { viewsReducer } from "@/state/reducers/views";
import type { ActionRecord } from "@/state/types/actions";
import type { DraftFile } from "@/state/types/views";

/**
 * Stands for a file whose upload is under way. Path and name follow from the client id, so
 * expected and actual files match when built from the same id.
 */
const file = (clientId: string, fields: Partial<DraftFile> = {}): DraftFile => ({
  clientId,
  localPath: `file:///${clientId}.png`,
  name: `${clientId}.png`,
  extension: "png",
  type: "image/png",
  loading: true,
  ...fields,
});

/**
 * Reducing an undefined state first makes each slice produce its initial value; the records are
 * then applied in the order given.
 */
const reduce = (...records: ActionRecord[]) =>
  records.reduce(viewsReducer, viewsReducer(undefined, { type: "do_nothing" }));

/**
 * The empty root id makes this a place in the channel itself, so the thread reducer passes over
 * it.
 */
const town = { channelId: "c1", rootId: "" };

/**
 * The arrow function around `file` keeps the index that map passes along from landing in `fields`.
 */
const attach = (...clientIds: string[]): ActionRecord => ({
  type: "SET_TEMP_UPLOAD_FILES_FOR_POST_DRAFT",
  ...town,
  clientIds: clientIds.map((id) => file(id)),
});

const filesAfter = (...records: ActionRecord[]) => reduce(...records).channel.drafts.c1?.files;

test("a channel and a thread get an empty draft once, and keep what is typed", () => {
  // Selecting c1 again must not wipe "hello", and selecting an empty id must not create a draft.
  // The cursor is moved before the text is typed, to show that changing one leaves the other.
  const state = reduce(
    { type: "SELECT_CHANNEL", data: "c1" },
    { type: "POST_DRAFT_CHANGED", channelId: "c1", draft: "hello" },
    { type: "SELECT_CHANNEL", data: "c1" },
    { type: "SELECT_CHANNEL", data: "" },
    { type: "RECEIVED_POST_SELECTED", data: "p1" },
    { type: "COMMENT_DRAFT_SELECTION_CHANGED", rootId: "p1", cursorPosition: 3 },
    { type: "COMMENT_DRAFT_CHANGED", rootId: "p1", draft: "why" },
  );
  expect(state.channel.drafts).toEqual({ c1: { draft: "hello", cursorPosition: 0, files: [] } });
  expect(state.thread.drafts).toEqual({ p1: { draft: "why", cursorPosition: 3, files: [] } });
});

describe("attached files", () => {
  // Only b fails, so a shows in each case that other files are left alone.
  const fail: ActionRecord = { type: "UPLOAD_FILES_FAILURE", ...town, clientIds: ["b"] };

  // Each row holds a title, the records that follow the attaching of a and b, and the files
  // expected to remain.
  test.each<[string, ActionRecord[], DraftFile[]]>([
    ["a failed upload is marked", [fail], [file("a"), file("b", { loading: false, failed: true })]],
    [
      "and runs again on retry",
      [fail, { type: "RETRY_UPLOAD_FILE_FOR_POST", ...town, clientId: "b" }],
      [file("a"), file("b", { failed: false })],
    ],
    [
      "failed ones can be cleared",
      [fail, { type: "CLEAR_FAILED_FILES_FOR_POST_DRAFT", ...town }],
      [file("a")],
    ],
    ["one can be removed", [{ type: "REMOVE_FILE_FROM_POST_DRAFT", ...town, clientId: "a" }], [file("b")]],
    ["the last can be removed", [{ type: "REMOVE_LAST_FILE_FROM_POST_DRAFT", ...town }], [file("a")]],
    ["all can be cleared", [{ type: "CLEAR_FILES_FOR_POST_DRAFT", ...town }], []],
  ])("%s", (_name, records, expected) => {
    expect(filesAfter(attach("a", "b"), ...records)).toEqual(expected);
  });

  test("an uploaded file becomes the server's for good, but keeps its path on the device", () => {
    const info = {
      id: "f1",
      name: "b.png",
      extension: "png",
      size: 9,
      mime_type: "image/png",
      clientId: "b",
    };
    const uploaded: ActionRecord = { type: "RECEIVED_UPLOAD_FILES", ...town, data: [info] };
    // The first failure sets a flag that the upload has to remove, and the strict comparison would
    // notice even a leftover key holding undefined. The second failure must change nothing,
    // because by then the file has the server's id.
    expect(filesAfter(attach("a", "b"), fail, uploaded, fail)).toStrictEqual([
      file("a"),
      { ...info, localPath: "file:///b.png", loading: false },
    ]);
  });

  // Both records name channel c1, so the root id alone decides where a file goes.
  test("of a thread leave the channel's draft alone, and the reverse", () => {
    const inChannel = attach("a");
    const inThread: ActionRecord = {
      type: "SET_TEMP_UPLOAD_FILES_FOR_POST_DRAFT",
      channelId: "c1",
      rootId: "p1",
      clientIds: [file("b")],
    };
    const { channel, thread } = reduce(inChannel, inThread);
    expect(channel.drafts.c1?.files).toEqual([file("a")]);
    // Nobody selected the thread first: attaching a file is enough to create its draft.
    expect(thread.drafts).toEqual({ p1: { draft: "", cursorPosition: 0, files: [file("b")] } });
  });
});
