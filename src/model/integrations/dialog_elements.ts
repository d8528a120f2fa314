import type { FilledMessage } from "@/i18n/message";
import type { DialogElementRecord } from "@/model/types/integrations";

/** What a field of a dialog holds. Where digits are asked for and none were typed, that is not a number. */
export type DialogValue = string | number | null;

/** Others don't show, so that nobody could fill them in. */
const FIELD_TYPES = ["text", "textarea", "select"];

/** What is wrong with the value of a field, if anything. Nothing, 0 and no number count as missing. */
export function checkDialogElementForError(
  { type, subtype, optional, min_length: minLength = 0 }: DialogElementRecord,
  value: DialogValue,
): FilledMessage | undefined {
  if (!value) {
    return optional || !FIELD_TYPES.includes(type)
      ? undefined
      : { id: "interactive_dialog.error.required", defaultMessage: "This field is required." };
  }
  if (type !== "text" && type !== "textarea") {
    return undefined;
  }
  const text = String(value);
  if (typeof value === "string" && text.length < minLength) {
    return {
      id: "interactive_dialog.error.too_short",
      defaultMessage: "Minimum input length is {minLength}.",
      values: { minLength },
    };
  }
  if (subtype === "email" && !text.includes("@")) {
    return { id: "interactive_dialog.error.bad_email", defaultMessage: "Must be a valid email address." };
  }
  if (subtype === "number" && Number.isNaN(Number(value))) {
    return { id: "interactive_dialog.error.bad_number", defaultMessage: "Must be a number." };
  }
  if (subtype === "url" && !/https?:\/\//.test(text)) {
    return {
      id: "interactive_dialog.error.bad_url",
      defaultMessage: "URL must include http:// or https://.",
    };
  }
  return undefined;
}
