export interface StoredCredentials {
  username: string;
  password: string;
}

/** By a key that only the store understands. */
export type FormerCredentials = ReadonlyMap<string, StoredCredentials>;
