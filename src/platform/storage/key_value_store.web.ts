import { inTransaction, settle, startingWith } from "./indexed_db.web";
import type { KeyValueStore } from "./types/key_value_store";

/** Handing over a few megabytes takes several frames. */
const LONGEST_STEP_MS = 4;

const isText = (value: unknown): value is string => typeof value === "string";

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
    for (const [key, value] of values) {
      if (waiting.get(key) === value) {
        localStorage.removeItem(key);
      }
    }
  },
};

export const keyValueStore: KeyValueStore = {
  async get(key) {
    const value: unknown = await inTransaction("values", "readonly", (store) => settle(store.get(key)));
    return isText(value) ? value : undefined;
  },
  async set(key, value) {
    await inTransaction("values", "readwrite", (store) => settle(store.put(value, key)));
  },
  async remove(key) {
    await inTransaction("values", "readwrite", (store) => settle(store.delete(key)));
  },
  async getKeys(prefix) {
    const keys = await inTransaction("values", "readonly", (store) =>
      settle(store.getAllKeys(startingWith(prefix))),
    );
    return [...new Set([...keys.map(String), ...waiting.keys(prefix)])];
  },
  /** In one step, since the app's start waits for it. */
  async getAll(prefix) {
    const [keys, values] = await inTransaction("values", "readonly", (store) =>
      Promise.all([
        settle(store.getAllKeys(startingWith(prefix))),
        settle<unknown[]>(store.getAll(startingWith(prefix))),
      ]),
    );
    const found = new Map(keys.map((key, place) => [String(key), values[place]]));
    for (const key of waiting.keys(prefix)) {
      found.set(key, waiting.get(key));
    }
    return [...found.values()].filter(isText);
  },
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
        if (isUrgent || performance.now() - stepStart < LONGEST_STEP_MS) {
          continue;
        }
        await settle(request);
        stepStart = performance.now();
      }
      // A page that is being closed does not live to see the last answer, after which this would happen by itself.
      store.transaction.commit();
    });
    waiting.forget(replaced);
  },
};
