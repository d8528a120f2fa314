import type { ManagedConfigValues } from "./types/managed_configuration";

/** No installed package reads the restrictions that a device's owner sets on Android. */
export async function getConfig(): Promise<ManagedConfigValues> {
  return {};
}

export function getCachedConfig(): ManagedConfigValues {
  return {};
}

export function addManagedConfigListener(_listener: (config: ManagedConfigValues) => void): () => void {
  return () => {};
}
