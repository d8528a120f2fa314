import "../device/content_policy.web";

import { inTransaction, settle } from "./indexed_db.web";
import type { StoredCredentials } from "./types/credential_store";

const KEY_NAME = "key";
const GENERIC = "generic";

const nameOf = (server: string) => `server:${server}`;

/** To a page without https the browser offers no cipher. What is kept there crosses the network in the open, too. */
const canEncrypt = () => globalThis.crypto?.subtle !== undefined;

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

async function createKey(): Promise<CryptoKey> {
  const usages = ["encrypt", "decrypt"] as const;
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
  const [key = await createKey()] = await find(name);
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const text = new TextEncoder().encode(JSON.stringify(credentials));
  const data = await crypto.subtle.encrypt({ name: "AES-GCM", iv }, key, text);
  return { iv, data };
}

async function write(name: string, credentials: StoredCredentials): Promise<void> {
  const kept = canEncrypt() ? await seal(name, credentials) : credentials;
  await inTransaction("secrets", "readwrite", (secrets) => settle(secrets.put(kept, name)));
}

async function read(name: string): Promise<StoredCredentials | undefined> {
  const [key, kept] = await find(name);
  if (!key && canEncrypt()) {
    // It takes its time, which whoever signs in and soon reloads the page doesn't leave.
    void createKey().catch(() => undefined);
  }
  if (!kept || "password" in kept) {
    return kept;
  }
  if (!key) {
    return undefined;
  }
  const { iv, data } = kept;
  const text = await crypto.subtle.decrypt({ name: "AES-GCM", iv }, key, data);
  return JSON.parse(new TextDecoder().decode(text));
}

async function remove(name: string): Promise<void> {
  await inTransaction("secrets", "readwrite", (secrets) => settle(secrets.delete(name)));
}

export const getInternetCredentials = (server: string) => read(nameOf(server));
export const setInternetCredentials = (server: string, credentials: StoredCredentials) =>
  write(nameOf(server), credentials);
export const removeInternetCredentials = (server: string) => remove(nameOf(server));
export const getGenericCredentials = () => read(GENERIC);
export const removeGenericCredentials = () => remove(GENERIC);
