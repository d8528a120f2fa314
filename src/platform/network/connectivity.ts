import { addNetworkStateListener, getNetworkStateAsync } from "expo-network";

type Listener = (isConnected: boolean) => void;

const listeners = new Set<Listener>();
let connected = true;

export function isConnected(): boolean {
  return connected;
}

/** Calls back on each change until the returned function is called. */
export function addConnectivityListener(listener: Listener): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** Told by whoever sends requests: an answer proves the connection. */
export function reportServerAnswer(_url: string): void {
  settle(true);
}

/** The phone itself knows best when its network is gone. */
export function reportNoAnswer(): void {}

function settle(isNowConnected = true): void {
  if (isNowConnected === connected) {
    return;
  }
  connected = isNowConnected;
  for (const listener of [...listeners]) {
    listener(connected);
  }
}

addNetworkStateListener((state) => settle(state.isConnected));
getNetworkStateAsync().then(
  (state) => settle(state.isConnected),
  () => {},
);
