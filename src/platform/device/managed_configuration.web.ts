/*
 * Reads the settings that an organisation gives the app through the browser, and keeps the last
 * reading in `cached`. That stays empty until a first `getConfig` has finished, as
 * `getCachedConfig` asks nobody. A change goes through `getConfig` too, so the cache is already
 * new when a listener is called.
 */
import type { ManagedConfigValues } from "./types/managed_configuration";

interface ManagedNavigator {
  getManagedConfiguration(keys: string[]): Promise<Record<string, unknown>>;
  addEventListener(type: "managedconfigurationchange", handler: () => void): void;
  removeEventListener(type: "managedconfigurationchange", handler: () => void): void;
}

declare global {
  interface Navigator {
    /** Only browsers that an organisation manages have it. */
    readonly managed?: ManagedNavigator;
  }
}

const KEYS = [
  "inAppPinCode",
  "blurApplicationScreen",
  "jailbreakProtection",
  "vendor",
  "serverUrl",
  "username",
  "allowOtherServers",
  "useVPN",
  "timeoutVPN",
  "copyAndPasteProtection",
] as const satisfies (keyof ManagedConfigValues)[];

let cached: ManagedConfigValues = {};

export async function getConfig(): Promise<ManagedConfigValues> {
  // Unmanaged browsers reject the question.
  const answer = await globalThis.navigator?.managed?.getManagedConfiguration([...KEYS]).catch(() => ({}));
  const given = new Map(Object.entries(answer ?? {}));
  // Keys without a value are left out, or they would become the text "undefined". The rest turn
  // into text: `{ useVPN: true }` gives `{ useVPN: "true" }`.
  cached = Object.fromEntries(KEYS.filter((key) => given.has(key)).map((key) => [key, `${given.get(key)}`]));
  return cached;
}

export function getCachedConfig(): ManagedConfigValues {
  return cached;
}

export function addManagedConfigListener(listener: (config: ManagedConfigValues) => void): () => void {
  const managed = globalThis.navigator?.managed;
  // Adding and removing need this same function object, or the listener would stay registered.
  const report = async () => listener(await getConfig());
  managed?.addEventListener("managedconfigurationchange", report);
  return () => managed?.removeEventListener("managedconfigurationchange", report);
}
