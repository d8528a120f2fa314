/*
 * Runs the same checks on a record of a few entries, which stays a plain object, and on one of
 * 5000, which is kept in shards behind a proxy. `before` and `after` are built once for each size
 * and shared by its tests, which only read them.
 */
import { describe, expect, test } from "vitest";

import { changeRecord } from "@/utils/large_record";

const numbered = (count: number) =>
  Object.fromEntries(Array.from({ length: count }, (_, index) => [`user:${index}`, { index }]));

describe.each([
  ["small", 3],
  ["large", 5000],
])("a %s record", (_size, count) => {
  const before = changeRecord(numbered(count), (draft) => draft.set("first", { index: -1 }));
  const after = changeRecord(before, (draft) => {
    draft.set("user:0", { index: 10 });
    draft.set("added", { index: 11 });
    draft.delete("user:1");
  });

  test("reads like a plain one", () => {
    const { "user:1": _removed, ...others } = numbered(count);
    const expected = { ...others, first: { index: -1 }, "user:0": { index: 10 }, added: { index: 11 } };
    expect(after).toEqual(expected);
    expect({ ...after }).toEqual(expected);
    expect(JSON.parse(JSON.stringify(after))).toEqual(expected);
    // "first" and "added" came in and "user:1" went out, which makes one more than `count`.
    expect(Object.keys(after)).toHaveLength(count + 1);
    expect("user:0" in after).toBe(true);
    expect("user:1" in after).toBe(false);
    expect(Object.hasOwn(after, "constructor")).toBe(false);
  });

  test("leaves the record it came from as it was", () => {
    expect(before).toEqual({ ...numbered(count), first: { index: -1 } });
  });

  test("is the very same when nothing changes", () => {
    // Values are compared by identity, so an equal but new object would count as a change.
    const held = after["user:0"] ?? { index: NaN };
    const same = changeRecord(after, (draft) => {
      draft.set("user:0", held);
      draft.delete("user:1");
      // Deleting a key that the record lacks takes the noted change back, so none is left at the
      // end.
      draft.set("passing", held);
      draft.delete("passing");
    });
    expect(same).toBe(after);
  });
});
