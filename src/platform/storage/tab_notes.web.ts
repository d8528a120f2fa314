/*
 * Keeps short texts in the browser's session storage, where a missing one reads as undefined.
 */
import type { TabNotes } from "./types/tab_notes";

const PREFIX = "note/";

export const tabNotes: TabNotes = {
  get: (name) => sessionStorage.getItem(PREFIX + name) ?? undefined,
  set: (name, text) => sessionStorage.setItem(PREFIX + name, text),
  delete: (name) => sessionStorage.removeItem(PREFIX + name),
};
