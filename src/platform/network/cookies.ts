import { type TurboModule, TurboModuleRegistry } from "react-native";

import { keyValueStore } from "../storage/key_value_store";

interface NetworkingModule extends TurboModule {
  clearCookies(done: (cleared: boolean) => void): void;
}

const STORAGE_KEY = "@cookies";

type CookiesByHost = Record<string, Record<string, string>>;

// The phone sends its cookies by itself but shows them to nobody: these are noted from the answers.
let noted: Promise<CookiesByHost> = keyValueStore.get(STORAGE_KEY).then(
  (text) => (text ? JSON.parse(text) : {}),
  () => ({}),
);

export async function getCookies(origin: string): Promise<Map<string, string>> {
  const { hostname } = new URL(origin);
  return new Map(Object.entries((await noted)[hostname] ?? {}));
}

export async function clearCookies(): Promise<void> {
  // After those that are still being noted.
  noted = noted.then(() => ({}));
  await noted;
  await keyValueStore.remove(STORAGE_KEY);
  const networking = TurboModuleRegistry.get<NetworkingModule>("Networking");
  if (networking) {
    await new Promise<boolean>((resolve) => networking.clearCookies(resolve));
  }
}

/** `setCookie` is the header of an answer; cookies kept from scripts, such as a session, stay out. */
export function noteCookies(url: string, setCookie: string | null): void {
  if (!setCookie) {
    return;
  }
  const readable = setCookie.split(/,(?=\s*[^;,\s]+=)/).filter((cookie) => !/;\s*httponly/i.test(cookie));
  const pairs = readable.map((cookie) => cookie.trim().match(/^([^=]+)=([^;]*)/));
  const cookies = Object.fromEntries(pairs.flatMap((pair) => (pair ? [[pair[1], pair[2]]] : [])));
  const { hostname } = new URL(url);
  noted = noted.then((known) => {
    const next = { ...known, [hostname]: { ...known[hostname], ...cookies } };
    keyValueStore.set(STORAGE_KEY, JSON.stringify(next)).catch(() => {});
    return next;
  });
}
