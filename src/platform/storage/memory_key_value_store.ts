import type { KeyValueStore } from "./types/key_value_store";

export function createMemoryStore(entries: Iterable<[string, string]> = []): KeyValueStore {
  const values = new Map(entries);
  return {
    get: async (key) => values.get(key),
    set: async (key, value) => {
      values.set(key, value);
    },
    setAtOnce: (key, value) => void values.set(key, value),
    remove: async (key) => {
      values.delete(key);
    },
    getKeys: async (prefix) => [...values.keys()].filter((key) => key.startsWith(prefix)),
    getAll: async (prefix) => [...values].flatMap(([key, value]) => (key.startsWith(prefix) ? value : [])),
    setAll: async (changes) => {
      for (const [key, value] of changes) {
        if (value === undefined) {
          values.delete(key);
        } else {
          values.set(key, value);
        }
      }
    },
  };
}
