import { isObject, pickTexts, readOptions, toRecords } from "@/model/integrations/sent_records";
import type { DialogElementRecord, InteractiveDialogRecord } from "@/model/types/integrations";
import { toVisibleText } from "@/utils/visible_text";

const DIALOG_TEXTS = ["callback_id", "icon_url", "state"] as const;
const ELEMENT_TEXTS = ["name", "type", "subtype", "default", "data_source"] as const;

const readElement = (element: Readonly<Record<string, unknown>>): DialogElementRecord => ({
  display_name: "",
  name: "",
  type: "",
  ...pickTexts(element, ELEMENT_TEXTS),
  ...pickTexts(element, ["display_name", "placeholder", "help_text"], toVisibleText),
  optional: element.optional === true,
  min_length: Number(element.min_length) || undefined,
  max_length: Number(element.max_length) || undefined,
  options: readOptions(element.options),
});

/** Nobody fills in more; each takes the app a while, and again with every letter that is typed. */
const MOST_ELEMENTS = 100;

/** The form that an integration sends; nothing if it is none. */
export function readDialog(sent: unknown): InteractiveDialogRecord | undefined {
  if (!isObject(sent) || !isObject(sent.dialog)) {
    return undefined;
  }
  const { dialog } = sent;
  return {
    url: "",
    trigger_id: "",
    ...pickTexts(sent, ["url", "trigger_id"]),
    dialog: {
      title: "",
      ...pickTexts(dialog, DIALOG_TEXTS),
      ...pickTexts(dialog, ["title", "submit_label"], toVisibleText),
      notify_on_cancel: dialog.notify_on_cancel === true,
      elements: toRecords(dialog.elements).slice(0, MOST_ELEMENTS).map(readElement),
    },
  };
}

/** What the integration has against the answers, by the name of the field where that can be shown. */
export function readErrors(errors: unknown, elements: readonly DialogElementRecord[]) {
  const names = elements.map(({ name }) => name);
  return new Map(Object.entries(isObject(errors) ? pickTexts(errors, names, toVisibleText) : {}));
}
