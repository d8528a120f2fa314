import { close, init } from "@/actions/live/websocket";
import { startPeriodicStatusUpdates, stopPeriodicStatusUpdates } from "@/actions/people/users";
import { connection } from "@/actions/session/device";
import { checkConnection } from "@/client/server_ping";
import { Vadivi4 } from "@/client/vadivi4";
import { addAppStateListener, getAppState } from "@/platform/device/app_state";
import { addConnectivityListener, isConnected } from "@/platform/network/connectivity";
import { hasPushService } from "@/platform/notifications/push";
import type { Dispatch } from "@/state/types/actions";

const RETRY_DELAY_MS = 5000;

const isInFront = () => getAppState() === "active";

interface Listeners {
  /** The user has come back, and the server doesn't answer. */
  onUnreachable: () => void;
  /** There is no way to connect with this session. */
  onFailure: () => void;
}

export interface ConnectionKeeper {
  /** Gives up the present connection for a new one in a while. */
  restart(): void;
  stop(): void;
}

/**
 * Holds the live connection for as long as the device is online and the server there; where a push service tells of
 * messages, only while the app is in front.
 */
export function keepConnection(dispatch: Dispatch, listeners: Listeners): ConnectionKeeper {
  let retry: ReturnType<typeof setTimeout> | undefined;
  let latestCheck = 0;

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
    dispatch(init()).catch(() => {
      disconnect();
      listeners.onFailure();
    });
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
      retryLater();
    }
  }

  function retryLater(): void {
    retry = setTimeout(connect, RETRY_DELAY_MS);
  }

  function follow(isActive: boolean): void {
    if (isActive) {
      // A connection that has slept can be dead without knowing.
      disconnect();
      void connect(true);
    } else if (hasPushService) {
      disconnect();
    } else {
      dispatch(stopPeriodicStatusUpdates());
    }
  }

  const stopListening = [
    addConnectivityListener(() => connect()),
    addAppStateListener((state) => follow(state === "active")),
  ];
  connect();

  return {
    restart() {
      disconnect();
      retryLater();
    },
    stop() {
      supersede();
      for (const stop of stopListening) {
        stop();
      }
    },
  };
}
