/*
 * Serves the key-value interface from the "values" table of IndexedDB, one transaction for each
 * call; writes resolve once theirs has committed.
 */
import { inTransaction, settle } from "./indexed_db.web";
import type { KeyValueStore } from "./types/key_value_store";

export const keyValueStore: KeyValueStore = {
  async get(key) {
    const value: unknown = await inTransaction("values", "readonly", (store) => settle(store.get(key)));
    // A stored value that is no string counts as missing.
    return typeof value === "string" ? value : undefined;
  },
  async set(key, value) {
    await inTransaction("values", "readwrite", (store) => settle(store.put(value, key)));
  },
  async remove(key) {
    await inTransaction("values", "readwrite", (store) => settle(store.delete(key)));
  },
};
