import { useSyncExternalStore } from "react";

/** A value outside the state that views follow: what is open, what is being asked. */
export interface LiveValue<Value> {
  get(): Value;
  set(value: Value): void;
  subscribe(listener: () => void): () => void;
}

export function createLiveValue<Value>(initial: Value): LiveValue<Value> {
  let value = initial;
  const listeners = new Set<() => void>();
  return {
    get: () => value,
    set(next) {
      value = next;
      for (const listener of [...listeners]) {
        listener();
      }
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}

export const useLiveValue = <Value>({ subscribe, get }: Omit<LiveValue<Value>, "set">): Value =>
  useSyncExternalStore(subscribe, get, get);
