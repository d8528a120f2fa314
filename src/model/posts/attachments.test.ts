/*
 * Checks that malformed attachments are reduced to plain texts and lists, and that fields are laid
 * out in rows.
 */
import { expect, test } from "vitest";
import type { PostProps } from "@/model/types/posts";
import { readAttachments, toFieldRows } from "./attachments";

test("reads what is a text from attachments of any shape", () => {
  // Of the four entries only the two objects survive. The title that is an object is left out, 7
  // becomes "7", and short counts only when it is true itself, not "true".
  const attachments: unknown = [
    null,
    "text",
    { title: { bold: true }, text: 7, fields: null, actions: [null, { id: "a", name: "A", options: [{}] }] },
    { fields: [{ title: "Depth", value: 2.1, short: "true" }] },
  ];
  expect(readAttachments({ props: { attachments } as PostProps })).toEqual([
    { text: "7", fields: [], actions: [{ id: "a", name: "A", options: [{ text: "", value: "" }] }] },
    { fields: [{ title: "Depth", value: "2.1", short: false }], actions: [] },
  ]);
  expect(readAttachments({ props: { attachments: {} } as unknown as PostProps })).toEqual([]);
});

// In "sls" the last short field can't join the long one's row, so it begins another.
test.each([
  ["sss", "ss s"],
  ["sls", "s l s"],
  ["lss", "l ss"],
  ["ssssl", "ss ss l"],
])("the short and long fields %s stand in the rows %s", (kinds, rows) => {
  const fields = [...kinds].map((title) => ({ title, short: title === "s" }));
  const drawn = toFieldRows(fields).map((row) => row.map(({ title }) => title).join(""));
  expect(drawn.join(" ")).toBe(rows);
});
