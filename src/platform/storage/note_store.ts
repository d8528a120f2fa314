/*
 * Keeps short texts in AsyncStorage, each under its name behind a common prefix, by which reading
 * finds them and which it cuts off again.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";

import type { NoteStore } from "./types/note_store";

const PREFIX = "note/";

export const notes: NoteStore = {
  async read() {
    const keys = (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(PREFIX));
    const entries = await AsyncStorage.multiGet(keys);
    // A key that is removed between the two calls has no text any more and is left out.
    return new Map(
      entries.flatMap(([key, text]) => (text === null ? [] : [[key.slice(PREFIX.length), text]])),
    );
  },
  write: (name, text) =>
    text === undefined ? AsyncStorage.removeItem(PREFIX + name) : AsyncStorage.setItem(PREFIX + name, text),
  /** The app is one process here. */
  addListener: () => {},
};
