/*
 * Keeps values in a Map that belongs to the one store created, so they are gone when it is.
 */
import type { KeyValueStore } from "./types/key_value_store";

export function createMemoryStore(): KeyValueStore {
  const values = new Map<string, string>();
  return {
    get: async (key) => values.get(key),
    set: async (key, value) => {
      values.set(key, value);
    },
    remove: async (key) => {
      values.delete(key);
    },
  };
}
