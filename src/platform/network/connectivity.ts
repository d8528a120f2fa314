import { addNetworkStateListener, getNetworkStateAsync } from "expo-network";
import { addAppStateListener } from "../device/app_state";

const ASK_AGAIN_MS = 3000;

type Listener = (isConnected: boolean) => void;

const listeners = new Set<Listener>();
let connected = true;
let nextQuestion: ReturnType<typeof setTimeout> | undefined;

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
  clearTimeout(nextQuestion);
  if (!isNowConnected) {
    // The last that the phone tells after a sleep can be about a network that it has left.
    nextQuestion = setTimeout(askPhone, ASK_AGAIN_MS);
  }
  if (isNowConnected === connected) {
    return;
  }
  connected = isNowConnected;
  for (const listener of [...listeners]) {
    listener(connected);
  }
}

function askPhone(): void {
  getNetworkStateAsync().then(
    (state) => settle(state.isConnected),
    () => settle(connected),
  );
}

addNetworkStateListener((state) => settle(state.isConnected));
addAppStateListener((state) => {
  if (state === "active" && !connected) {
    askPhone();
  }
});
askPhone();
