import { deleteItemAsync, getItemAsync, setItemAsync } from "expo-secure-store";

import type { StoredCredentials } from "./types/credential_store";

const GENERIC = "generic";

/** The store takes only plain letters, digits and "._-" in a key. */
const keyOf = (server: string) =>
  `server.${[...server].map((character) => character.charCodeAt(0).toString(16)).join(".")}`;

async function read(key: string): Promise<StoredCredentials | undefined> {
  const text = await getItemAsync(key);
  return text ? JSON.parse(text) : undefined;
}

export function getInternetCredentials(server: string): Promise<StoredCredentials | undefined> {
  return read(keyOf(server));
}

export async function setInternetCredentials(server: string, credentials: StoredCredentials): Promise<void> {
  await setItemAsync(keyOf(server), JSON.stringify(credentials));
}

export async function removeInternetCredentials(server: string): Promise<void> {
  await deleteItemAsync(keyOf(server));
}

export function getGenericCredentials(): Promise<StoredCredentials | undefined> {
  return read(GENERIC);
}

export async function removeGenericCredentials(): Promise<void> {
  await deleteItemAsync(GENERIC);
}
