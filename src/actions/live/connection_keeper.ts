import { close, init } from "@/actions/live/websocket";
import { startPeriodicStatusUpdates, stopPeriodicStatusUpdates } from "@/actions/people/presence";
import { connection } from "@/actions/session/device";
import { checkConnection } from "@/client/server_ping";
import { Vadivi4 } from "@/client/vadivi4";
import { retryDelay } from "@/client/websocket_client";
import { addAppStateListener, getAppState } from "@/platform/device/app_state";
import { addConnectivityListener, isConnected } from "@/platform/network/connectivity";
import { spreadPause } from "@/platform/network/retry_pause";
import { hasPushService } from "@/platform/notifications/push";
import type { Dispatch } from "@/state/types/actions";

const SHORTEST_PAUSE_MS = 5000;
/** While somebody looks at the app, and waits. */
const LONGEST_PAUSE_MS = 15_000;

const isInFront = () => getAppState() === "active";

interface Listeners {
  /** The user has come back, and the server doesn't answer. */
  onUnreachable: () => void;
  /** There is no way to connect with this session. */
  onFailure: () => void;
}

export interface ConnectionKeeper {
  /** Gives up the present connection, which has failed to come about so many times, for a new one in a while. */
  restart(failedAttempts: number): void;
  stop(): void;
}

/**
 * Holds the live connection for as long as the device is online and the server there; where a push service tells of
 * messages, only while the app is in front.
 */
export function keepConnection(dispatch: Dispatch, listeners: Listeners): ConnectionKeeper {
  let retry: ReturnType<typeof setTimeout> | undefined;
  let latestCheck = 0;
  /** In a row: neither another ping nor a new socket begins the count anew. */
  let failures = 0;

  /** An earlier check that is still waiting for its answer has no say any more. */
  function supersede(): number {
    clearTimeout(retry);
    latestCheck += 1;
    return latestCheck;
  }

  function open(): void {
    if (isInFront()) {
      dispatch(startPeriodicStatusUpdates());
    }
    dispatch(init()).then(
      () => {
        failures = 0;
      },
      () => {
        disconnect();
        listeners.onFailure();
      },
    );
  }

  function disconnect(): void {
    supersede();
    dispatch(close(true));
    dispatch(stopPeriodicStatusUpdates());
  }

  async function connect(isBack = false): Promise<void> {
    // The network may return while nobody looks at the app.
    if (hasPushService && !isInFront()) {
      return;
    }
    const check = supersede();
    const session = Vadivi4.sessionSignal;
    const { hasInternet, serverReachable } = await checkConnection(isConnected());
    if (check !== latestCheck || session.aborted) {
      return;
    }
    dispatch(connection(hasInternet));
    if (serverReachable) {
      open();
      return;
    }
    if (isBack) {
      listeners.onUnreachable();
    }
    disconnect();
    if (hasInternet) {
      retryLater(1);
    }
  }

  function retryLater(newFailures: number): void {
    failures += newFailures;
    const pauseMs = Math.max(SHORTEST_PAUSE_MS, retryDelay(failures));
    retry = setTimeout(connect, spreadPause(isInFront() ? Math.min(LONGEST_PAUSE_MS, pauseMs) : pauseMs));
  }

  /** Whoever has just come back doesn't pay for what has failed before. */
  function connectAfresh(isBack?: boolean): void {
    failures = 0;
    void connect(isBack);
  }

  function follow(isActive: boolean): void {
    if (isActive) {
      // A connection that has slept can be dead without knowing.
      disconnect();
      connectAfresh(true);
    } else if (hasPushService) {
      disconnect();
    } else {
      dispatch(stopPeriodicStatusUpdates());
    }
  }

  const stopListening = [
    addConnectivityListener(() => connectAfresh()),
    addAppStateListener((state) => follow(state === "active")),
  ];
  connect();

  return {
    restart(failedAttempts) {
      disconnect();
      retryLater(failedAttempts);
    },
    stop() {
      supersede();
      for (const stop of stopListening) {
        stop();
      }
    },
  };
}
