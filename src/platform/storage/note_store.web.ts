import type { NoteStore } from "./types/note_store";

const PREFIX = "note/";

/** The browser's database may not get what a closing page hands over, and tells other pages nothing. */
export const notes: NoteStore = {
  read: async () =>
    new Map(
      Object.entries(localStorage).flatMap(([key, text]) =>
        key.startsWith(PREFIX) ? [[key.slice(PREFIX.length), String(text)]] : [],
      ),
    ),
  async write(name, text) {
    if (text === undefined) {
      localStorage.removeItem(PREFIX + name);
    } else {
      localStorage.setItem(PREFIX + name, text);
    }
  },
  addListener(listener) {
    window.addEventListener("storage", ({ key, newValue }) => {
      if (key?.startsWith(PREFIX)) {
        listener(key.slice(PREFIX.length), newValue ?? undefined);
      }
    });
  },
};
