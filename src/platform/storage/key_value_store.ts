/*
 * Serves the app's key-value interface from AsyncStorage, turning its null for a missing key into
 * undefined.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";

import type { KeyValueStore } from "./types/key_value_store";

const getKeys = async (prefix: string) =>
  (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(prefix));

export const keyValueStore: KeyValueStore = {
  get: async (key) => (await AsyncStorage.getItem(key)) ?? undefined,
  set: (key, value) => AsyncStorage.setItem(key, value),
  // Only starts the write: the caller gets no promise to wait for.
  setAtOnce: (key, value) => void AsyncStorage.setItem(key, value),
  remove: (key) => AsyncStorage.removeItem(key),
  getKeys,
  async getAll(prefix) {
    const entries = await AsyncStorage.multiGet(await getKeys(prefix));
    return entries.flatMap(([, value]) => value ?? []);
  },
  async setAll(values) {
    const entries = [...values];
    await AsyncStorage.multiSet(entries.filter((entry): entry is [string, string] => entry[1] !== undefined));
    // An undefined value asks for removal: a with "1" and b with undefined writes a and then
    // removes b.
    await AsyncStorage.multiRemove(entries.flatMap(([key, value]) => (value === undefined ? [key] : [])));
  },
};
