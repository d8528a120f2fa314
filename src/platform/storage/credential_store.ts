/*
 * Keeps the credentials of each server as JSON in the phone's secure store, and those that were
 * replaced or removed in a second list for the same server. Setting and removing first add the
 * current entry to that list and only then touch it, so a failure in between loses nothing. The
 * generic entry has no such list and is deleted outright.
 */
import { deleteItemAsync, getItemAsync, setItemAsync } from "expo-secure-store";

import type { FormerCredentials, StoredCredentials } from "./types/credential_store";

const GENERIC = "generic";

/** The store takes only plain letters, digits and "._-" in a key. */
const spell = (server: string) =>
  [...server].map((character) => character.charCodeAt(0).toString(16)).join(".");

/**
 * The server "a.b" gives "server.61.2e.62".
 */
const keyOf = (server: string) => `server.${spell(server)}`;
const formerOf = (server: string) => `former.${spell(server)}`;

async function read(key: string): Promise<StoredCredentials | undefined> {
  const text = await getItemAsync(key);
  return text ? JSON.parse(text) : undefined;
}

async function readFormer(server: string): Promise<StoredCredentials[]> {
  const text = await getItemAsync(formerOf(server));
  return text ? JSON.parse(text) : [];
}

/**
 * An empty list is deleted instead of stored; readFormer answers with an empty list for a missing
 * entry.
 */
async function writeFormer(server: string, former: readonly StoredCredentials[]): Promise<void> {
  await (former.length > 0
    ? setItemAsync(formerOf(server), JSON.stringify(former))
    : deleteItemAsync(formerOf(server)));
}

async function moveAside(server: string): Promise<void> {
  const credentials = await read(keyOf(server));
  if (credentials) {
    await writeFormer(server, [...(await readFormer(server)), credentials]);
  }
}

export function getInternetCredentials(server: string): Promise<StoredCredentials | undefined> {
  return read(keyOf(server));
}

export async function setInternetCredentials(server: string, credentials: StoredCredentials): Promise<void> {
  await moveAside(server);
  await setItemAsync(keyOf(server), JSON.stringify(credentials));
}

export async function removeInternetCredentials(server: string): Promise<void> {
  await moveAside(server);
  await deleteItemAsync(keyOf(server));
}

/** All that were replaced or removed, until they are forgotten one by one. */
export async function getFormerCredentials(server: string): Promise<FormerCredentials> {
  // Of several former entries with the same password the latest stays in the map, as moveAside
  // appends at the end. Forgetting that password removes them all.
  return new Map((await readFormer(server)).map((credentials) => [credentials.password, credentials]));
}

export async function forgetFormerCredentials(server: string, key: string): Promise<void> {
  await writeFormer(
    server,
    (await readFormer(server)).filter(({ password }) => password !== key),
  );
}

export function getGenericCredentials(): Promise<StoredCredentials | undefined> {
  return read(GENERIC);
}

export async function removeGenericCredentials(): Promise<void> {
  await deleteItemAsync(GENERIC);
}
