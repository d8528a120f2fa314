/*
 * Puts one field and one value at a time through `checkDialogElementForError` and compares the id
 * of the fault. The rows also pin the order of the checks: a missing value first, then the length,
 * then the subtype.
 */
import { expect, test } from "vitest";
import type { DialogElementRecord } from "@/model/types/integrations";
import { checkDialogElementForError, type DialogValue } from "./dialog_elements";

const TEXT = { type: "text" };

// "me" is too short for 3 and never reaches the address check; with 2 it does. The number 12
// passes a minimum of 3, since length counts for strings alone.
test.each<[Partial<DialogElementRecord>, DialogValue, string | undefined]>([
  [TEXT, null, "required"],
  [{ type: "select" }, null, "required"],
  [{ type: "colour" }, null, undefined],
  [{ ...TEXT, subtype: "number" }, Number.NaN, "required"],
  [{ ...TEXT, subtype: "number" }, 0, "required"],
  [{ ...TEXT, subtype: "email", min_length: 3, optional: true }, "", undefined],
  [{ ...TEXT, subtype: "email", min_length: 3 }, "me", "too_short"],
  [{ ...TEXT, subtype: "email", min_length: 2 }, "me", "bad_email"],
  [{ ...TEXT, subtype: "email" }, "@", undefined],
  [{ ...TEXT, subtype: "number", min_length: 3 }, 12, undefined],
  [{ ...TEXT, subtype: "number" }, "a dozen", "bad_number"],
  [{ type: "textarea", subtype: "url" }, "www.example.com", "bad_url"],
  [{ type: "textarea", subtype: "url" }, "see https://example.com", undefined],
  [{ type: "select", subtype: "url", min_length: 9 }, "x", undefined],
])("the field %j with %j: %s", (element, value, fault) => {
  const error = checkDialogElementForError({ display_name: "", name: "", type: "", ...element }, value);
  // Without a fault, `&&` yields undefined, which matches no error.
  expect(error?.id).toBe(fault && `interactive_dialog.error.${fault}`);
});
