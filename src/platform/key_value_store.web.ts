import { inTransaction, settle } from "./indexed_db.web";
import type { KeyValueStore } from "./types/key_value_store";

/** Handing over a few megabytes takes several frames. */
const LONGEST_STEP_MS = 4;

async function read(store: IDBObjectStore, key: string): Promise<string | undefined> {
  const value: unknown = await settle(store.get(key));
  return typeof value === "string" ? value : undefined;
}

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
    return keys.map(String);
  },
  getAll: (keys) =>
    inTransaction("values", "readonly", (store) => Promise.all(keys.map((key) => read(store, key)))),
  async setAll(values) {
    await inTransaction("values", "readwrite", async (store) => {
      let stepStart = performance.now();
      for (const [key, value] of values) {
        if (value === undefined) {
          store.delete(key);
          continue;
        }
        const request = store.put(value, key);
        if (performance.now() - stepStart < LONGEST_STEP_MS) continue;
        await settle(request);
        stepStart = performance.now();
      }
      // A page that is being closed does not live to see the last answer, after which this would happen by itself.
      store.transaction.commit();
    });
  },
};
