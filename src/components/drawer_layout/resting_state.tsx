import { type ReactNode, useLayoutEffect, useState } from "react";
import { Provider, useStore } from "react-redux";
import type { Store } from "redux";
import type { StoreState } from "@/state/types/store";

/** The same store, but while it rests nothing seems to happen there. */
function createRestingStore(store: Store<StoreState>) {
  const listeners = new Set<() => void>();
  let held: StoreState | undefined;
  const tell = () => {
    if (!held) {
      for (const listener of [...listeners]) listener();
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
    connect: () => store.subscribe(tell),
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

/** Spares views that nobody sees the work of following the state. They catch up before they are shown again. */
export function RestingState({ isResting, children }: RestingStateProps) {
  const store = useStore<StoreState>();
  const [{ restingStore, connect, rest }] = useState(() => createRestingStore(store));
  useLayoutEffect(connect, []);
  useLayoutEffect(() => rest(isResting), [isResting]);
  return <Provider store={restingStore}>{children}</Provider>;
}
