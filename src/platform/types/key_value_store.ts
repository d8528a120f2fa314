export interface KeyValueStore {
  get(key: string): Promise<string | undefined>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
  getKeys(prefix: string): Promise<string[]>;
  /** The values in the order of the keys. */
  getAll(keys: readonly string[]): Promise<(string | undefined)[]>;
  /** Writes several values in one step; undefined removes a key. */
  setAll(values: ReadonlyMap<string, string | undefined>): Promise<void>;
}
