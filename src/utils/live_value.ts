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

type Followed<Value> = Pick<LiveValue<Value>, "get" | "subscribe">;

export const useLiveValue = <Value>({ subscribe, get }: Followed<Value>): Value =>
  useSyncExternalStore(subscribe, get, get);

/** Draws anew only when what is read from the value changes. */
export function useLivePart<Value, Part>(
  { subscribe, get }: Followed<Value>,
  read: (value: Value) => Part,
): Part {
  const getPart = () => read(get());
  return useSyncExternalStore(subscribe, getPart, getPart);
}
