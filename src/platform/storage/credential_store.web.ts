/*
 * Keeps credentials by server in the browser's database, encrypted where the page has a cipher and
 * as plain objects elsewhere. The key lies in the same table as the entries, so a read fetches
 * both together and then unseals. A write seals first, then swaps the entry in one transaction
 * that also files the old one under a former name.
 */
import "../device/content_policy.web";

import { inTransaction, settle, startingWith } from "./indexed_db.web";
import type { FormerCredentials, StoredCredentials } from "./types/credential_store";

const KEY_NAME = "key";
const GENERIC = "generic";

const nameOf = (server: string) => `server:${server}`;
/**
 * The space at the end closes the server's name: a search by this prefix for "a.b" doesn't find
 * the entries of "a.bc".
 */
const formerOf = (server: string) => `former ${server} `;

/** To a page without https the browser offers no cipher. What is kept there crosses the network in the open, too. */
const canEncrypt = () => globalThis.crypto?.subtle !== undefined;

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

async function createKey(): Promise<CryptoKey> {
  const usages = ["encrypt", "decrypt"] as const;
  // Made before the transaction opens, because IndexedDB commits a transaction that is left
  // without requests while something else is awaited. The false makes the key usable by scripts
  // but not exportable.
  const candidate = await crypto.subtle.generateKey({ name: "AES-GCM", length: 256 }, false, usages);
  return inTransaction("secrets", "readwrite", async (secrets) => {
    // Another page may have been quicker.
    const stored: CryptoKey | undefined = await settle(secrets.get(KEY_NAME));
    if (stored) {
      return stored;
    }
    await settle(secrets.put(candidate, KEY_NAME));
    return candidate;
  });
}

/** In one step, since the app's start waits for it. */
function find(name: string): Promise<[CryptoKey | undefined, Sealed | StoredCredentials | undefined]> {
  return inTransaction("secrets", "readonly", (secrets) =>
    Promise.all([settle(secrets.get(KEY_NAME)), settle(secrets.get(name))]),
  );
}

async function seal(name: string, credentials: StoredCredentials): Promise<Sealed> {
  // The default is evaluated only when no key is stored. createKey then returns the key that was
  // stored first, which may be another page's.
  const [key = await createKey()] = await find(name);
  // AES-GCM needs a new value for each encryption with the same key. It is kept beside the data,
  // since decrypting takes the same one.
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const text = new TextEncoder().encode(JSON.stringify(credentials));
  const data = await crypto.subtle.encrypt({ name: "AES-GCM", iv }, key, text);
  return { iv, data };
}

async function unseal(
  key: CryptoKey | undefined,
  kept: Sealed | StoredCredentials,
): Promise<StoredCredentials | undefined> {
  // Stored without a cipher, so there is nothing to decrypt, even if the page has one now.
  if ("password" in kept) {
    return kept;
  }
  if (!key) {
    return undefined;
  }
  const { iv, data } = kept;
  const text = await crypto.subtle.decrypt({ name: "AES-GCM", iv }, key, data);
  return JSON.parse(new TextDecoder().decode(text));
}

async function read(name: string): Promise<StoredCredentials | undefined> {
  const [key, kept] = await find(name);
  if (!key && canEncrypt()) {
    // It takes its time, which whoever signs in and soon reloads the page doesn't leave.
    void createKey().catch(() => undefined);
  }
  return kept && unseal(key, kept);
}

const remove = (name: string): Promise<void> =>
  inTransaction("secrets", "readwrite", (secrets) => settle(secrets.delete(name)));

/** In one step with what moves aside, as another page may do the same. */
function replace(server: string, next?: Sealed | StoredCredentials): Promise<void> {
  const name = nameOf(server);
  return inTransaction("secrets", "readwrite", async (secrets) => {
    const former = await settle(secrets.get(name));
    if (former) {
      // The random ending keeps several former entries of one server apart. The value moves as it
      // is, sealed or not, so no cipher is awaited inside the transaction. The requests needn't be
      // awaited either, as inTransaction answers a write only after its commit.
      secrets.put(former, formerOf(server) + Math.random());
    }
    if (next) {
      secrets.put(next, name);
    } else {
      secrets.delete(name);
    }
  });
}

export const getInternetCredentials = (server: string) => read(nameOf(server));
export async function setInternetCredentials(server: string, credentials: StoredCredentials): Promise<void> {
  // Sealing has to end before replace opens its transaction, which wouldn't stay open for it.
  await replace(server, canEncrypt() ? await seal(nameOf(server), credentials) : credentials);
}
export const removeInternetCredentials = (server: string) => replace(server);

/** All that were replaced or removed, until they are forgotten one by one. */
export async function getFormerCredentials(server: string): Promise<FormerCredentials> {
  const range = startingWith(formerOf(server));
  const [key, names, kept] = await inTransaction("secrets", "readonly", (secrets) =>
    Promise.all([
      settle<CryptoKey | undefined>(secrets.get(KEY_NAME)),
      settle(secrets.getAllKeys(range)),
      settle<(Sealed | StoredCredentials)[]>(secrets.getAll(range)),
    ]),
  );
  const credentials = await Promise.all(kept.map((each) => unseal(key, each)));
  // Both lists come from one transaction in the order of their keys, so name and entry match by
  // index. Entries that can't be unsealed for want of a key are left out.
  return new Map(credentials.flatMap((each, index) => (each ? [[String(names[index]), each]] : [])));
}

/**
 * Takes a key of the map from getFormerCredentials, which is the entry's full name in the table.
 */
export const forgetFormerCredentials = (_server: string, key: string) => remove(key);

export const getGenericCredentials = () => read(GENERIC);
export const removeGenericCredentials = () => remove(GENERIC);
