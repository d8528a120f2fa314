import { hasSignedOut } from "@/client/credentials";
import type { ShownText } from "@/i18n/message";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { notes } from "@/platform/storage/note_store";
import { getCurrentUserId } from "@/selectors/common";
import type { Operation } from "@/state/types/actions";
import { generateId } from "@/utils/generate_id";
import { parseJson } from "@/utils/parse_json";

/** What stood in a form when its writer was signed out. */
export interface LeftForm {
  title: ShownText;
  written: string;
}

export const LEFT_FORM_KIND = "leftForm";

export const keepForm =
  (form: LeftForm): Operation =>
  (_dispatch, getState) => {
    const name = `${getCurrentUserId(getState())}/${LEFT_FORM_KIND}/${generateId()}`;
    notes.write(name, JSON.stringify(form)).catch(() => undefined);
  };

/** Puts by what is being written, for the return of a user whose session has ended without their doing. */
export const keepWritten = (): Operation => (_dispatch, getState) => {
  if (!hasSignedOut(getCurrentUserId(getState()))) {
    AppEventEmitter.emit("save_drafts");
    AppEventEmitter.emit("save_forms");
  }
};

/** By the names under which they are kept. */
export const findLeftForms = (): Operation<Promise<Map<string, LeftForm>>> => async (_dispatch, getState) => {
  const start = `${getCurrentUserId(getState())}/${LEFT_FORM_KIND}/`;
  const found = [...(await notes.read())].filter(([name]) => name.startsWith(start));
  return new Map(
    found.flatMap(([name, text]): [string, LeftForm][] => {
      const form = parseJson(text);
      return form ? [[name, form]] : [];
    }),
  );
};

export const forgetLeftForm = (name: string): void =>
  void notes.write(name, undefined).catch(() => undefined);
