/*
 * Keeps a row of texts in AsyncStorage, one key for each, numbered upwards. The highest number is
 * the end, from which the next texts go on.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";

import type { TextLog } from "./types/text_log";

const PREFIX = "changes/";

/**
 * Keys are sorted as strings: without the zeros, 10 would come before 9.
 */
const keyOf = (number: number) => `${PREFIX}${String(number).padStart(12, "0")}`;
/**
 * An empty log has no last key and ends at 0, so its first text gets number 1.
 */
const numberOf = (key = PREFIX) => Number(key.slice(PREFIX.length));

const listKeys = async () => (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(PREFIX)).sort();

/** The app is one process here: nobody else writes. */
async function add(texts: readonly string[], end: number): Promise<number> {
  // The store takes offence at an empty list.
  if (texts.length > 0) {
    await AsyncStorage.multiSet(texts.map((text, index) => [keyOf(end + index + 1), text]));
  }
  return end + texts.length;
}

export const savedChanges: TextLog = {
  async read() {
    const keys = await listKeys();
    const entries = await AsyncStorage.multiGet(keys);
    return { texts: entries.flatMap(([, text]) => text ?? []), end: numberOf(keys.at(-1)) };
  },
  append: add,
  async replace(texts) {
    const keys = await listKeys();
    // The new texts are stored behind the old ones before those go, so a stop in between loses
    // nothing.
    const end = await add(texts, numberOf(keys.at(-1)));
    await AsyncStorage.multiRemove(keys);
    return end;
  },
};
