import { type ReactNode, useLayoutEffect, useState } from "react";
import { Provider } from "react-redux";
import type { Store } from "redux";
import { useStore } from "@/components/store_hooks";
import type { StoreState } from "@/state/types/store";

const CATCH_UP_MS = 1000;

/** The same store, but while it rests its changes are heard of together, now and then. */
function createRestingStore(store: Store<StoreState>) {
  const listeners = new Set<() => void>();
  let held: StoreState | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tell = () => {
    for (const listener of [...listeners]) {
      listener();
    }
  };
  const catchUp = () => {
    timer = undefined;
    held = held && store.getState();
    tell();
  };
  const follow = () => {
    if (held) {
      timer ??= setTimeout(catchUp, CATCH_UP_MS);
    } else {
      tell();
    }
  };
  const restingStore: Store<StoreState> = {
    ...store,
    getState: () => held ?? store.getState(),
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
  return {
    restingStore,
    connect() {
      const stop = store.subscribe(follow);
      return () => {
        stop();
        clearTimeout(timer);
        timer = undefined;
      };
    },
    rest(isResting: boolean) {
      held = isResting ? store.getState() : undefined;
      tell();
    },
  };
}

interface RestingStateProps {
  isResting: boolean;
  children: ReactNode;
}

/**
 * Spares views that nobody sees the work of following every change. They stay near enough to the state to be shown
 * again without delay.
 */
export function RestingState({ isResting, children }: RestingStateProps) {
  const store = useStore();
  const [{ restingStore, connect, rest }] = useState(() => createRestingStore(store));
  useLayoutEffect(connect, []);
  useLayoutEffect(() => rest(isResting), [isResting]);
  return <Provider store={restingStore}>{children}</Provider>;
}
