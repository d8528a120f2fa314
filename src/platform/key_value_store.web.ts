import { inTransaction, settle } from "./indexed_db.web";
import type { KeyValueStore } from "./types/key_value_store";

/** Handing over a few megabytes takes several frames. */
const LONGEST_STEP_MS = 4;

async function read(store: IDBObjectStore, key: string): Promise<string | undefined> {
  const value: unknown = await settle(store.get(key));
  return typeof value === "string" ? value : undefined;
}

/**
 * What a closing page hands to the database may never get there, so short values wait here until the database
 * has them, or newer ones.
 */
const waiting = {
  keys: (prefix: string) => Object.keys(localStorage).filter((key) => key.startsWith(prefix)),
  get: (key: string) => localStorage.getItem(key) ?? undefined,
  set: (key: string, value: string) => localStorage.setItem(key, value),
  /** Forgets what has not changed since. */
  forget(values: ReadonlyMap<string, string | undefined>) {
    for (const [key, value] of values) if (waiting.get(key) === value) localStorage.removeItem(key);
  },
};

export const keyValueStore: KeyValueStore = {
  get: (key) => inTransaction("values", "readonly", (store) => read(store, key)),
  async set(key, value) {
    await inTransaction("values", "readwrite", (store) => settle(store.put(value, key)));
  },
  async remove(key) {
    await inTransaction("values", "readwrite", (store) => settle(store.delete(key)));
  },
  async getKeys(prefix) {
    const range = IDBKeyRange.bound(prefix, `${prefix}\uffff`);
    const keys = await inTransaction("values", "readonly", (store) => settle(store.getAllKeys(range)));
    return [...new Set([...keys.map(String), ...waiting.keys(prefix)])];
  },
  getAll: (keys) =>
    inTransaction("values", "readonly", (store) =>
      Promise.all(keys.map((key) => waiting.get(key) ?? read(store, key))),
    ),
  setAtOnce: waiting.set,
  async setAll(values, isUrgent = false) {
    const replaced = new Map([...values.keys()].map((key) => [key, waiting.get(key)]));
    await inTransaction("values", "readwrite", async (store) => {
      let stepStart = performance.now();
      for (const [key, value] of values) {
        if (value === undefined) {
          store.delete(key);
          continue;
        }
        const request = store.put(value, key);
        if (isUrgent || performance.now() - stepStart < LONGEST_STEP_MS) continue;
        await settle(request);
        stepStart = performance.now();
      }
      // A page that is being closed does not live to see the last answer, after which this would happen by itself.
      store.transaction.commit();
    });
    waiting.forget(replaced);
  },
};
