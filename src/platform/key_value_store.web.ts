import { inTransaction, settle } from "./indexed_db.web";
import type { KeyValueStore } from "./types/key_value_store";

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
    await inTransaction("values", "readwrite", (store) => {
      for (const [key, value] of values) {
        if (value === undefined) store.delete(key);
        else store.put(value, key);
      }
    });
  },
};
