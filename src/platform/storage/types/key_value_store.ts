export interface KeyValueStore {
  get(key: string): Promise<string | undefined>;
  set(key: string, value: string): Promise<void>;
  /** Keeps a short value though the app may be gone the next moment. */
  setAtOnce(key: string, value: string): void;
  remove(key: string): Promise<void>;
  getKeys(prefix: string): Promise<string[]>;
  /** The values whose keys begin with the prefix. */
  getAll(prefix: string): Promise<string[]>;
  /** Writes several values in one step; undefined removes a key. Urgent ones leave no time to the screen. */
  setAll(values: ReadonlyMap<string, string | undefined>, isUrgent?: boolean): Promise<void>;
}
