import { AppEventEmitter } from "@/model/app_event_emitter";
import { General } from "@/model/constants/general";
import { SharedBucket } from "@/platform/storage/shared_bucket";
import type { Persistence } from "@/shell/persistence/persistence";
import { ErrorTypes } from "@/state/action_types/errors";
import { GeneralTypes } from "@/state/action_types/general";
import { UserTypes } from "@/state/action_types/users";
import { ViewActionTypes } from "@/state/action_types/views";
import { batchActions } from "@/state/batch_actions";
import type { ActionRecord, BatchRecord, Dispatch, GetState } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

const PAUSE_MS = 500;

function keepServerUrl({ entities, views }: StoreState): ActionRecord {
  const serverUrl = entities.general.credentials.url || views.selectServer.serverUrl;
  return { type: ViewActionTypes.SERVER_URL_CHANGED, serverUrl };
}

function keepDeviceToken({ entities }: StoreState): ActionRecord {
  return { type: GeneralTypes.RECEIVED_APP_DEVICE_TOKEN, data: entities.general.deviceToken };
}

/** After a logout only the server and the device are still known. */
function resetAfterLogout(state: StoreState): BatchRecord {
  return batchActions([
    { type: General.OFFLINE_STORE_RESET },
    { type: General.STORE_REHYDRATION_COMPLETE },
    keepServerUrl(state),
    keepDeviceToken(state),
  ]);
}

/** The user stays signed in, and the server's data is loaded again. */
function resetForRestart(state: StoreState): BatchRecord {
  const { credentials, serverVersion } = state.entities.general;
  return batchActions(
    [
      { type: General.OFFLINE_STORE_RESET },
      { type: ErrorTypes.RESTORE_ERRORS, data: [...state.errors] },
      keepDeviceToken(state),
      { type: GeneralTypes.RECEIVED_APP_CREDENTIALS, data: { url: credentials.url } },
      keepServerUrl(state),
      { type: GeneralTypes.RECEIVED_SERVER_VERSION, data: serverVersion },
      { type: General.STORE_REHYDRATION_COMPLETE },
    ],
    "BATCH_FOR_RESTART",
  );
}

interface PurgeOptions {
  dispatch: Dispatch;
  getState: GetState;
  persistence: Persistence;
}

interface Purges {
  /** To be called after each change of the state. */
  check: () => void;
  /** Resolves once nothing of an ended session is left. */
  whenPurged: () => Promise<void>;
  /** Signs out because of what another page has done. */
  followLogout: () => void;
  /** Drops what was saved of somebody who is not signed in any more. */
  dropState: () => Promise<void>;
}

/** Empties the state and its saved copy when a user has signed out, or asks for a fresh start. */
export function createPurges({ dispatch, getState, persistence }: PurgeOptions): Purges {
  let isPurging = false;
  let isFollowing = false;
  let purged = Promise.resolve();

  function purge(reset: BatchRecord, afterwards?: () => void): void {
    isPurging = true;
    purged = persistence.purge(() => dispatch(reset), isFollowing);
    const finish = () => {
      isPurging = false;
      afterwards?.();
      check();
    };
    purged.finally(() => setTimeout(finish, PAUSE_MS));
  }

  function check(): void {
    if (isPurging) {
      return;
    }
    const state = getState();
    const { status } = state.requests.users.logout;
    if (status === "success" || status === "failure") {
      purge(resetAfterLogout(state));
      SharedBucket.removePreference("cert");
      SharedBucket.removePreference("emm");
      SharedBucket.removeFile("entities");
    } else if (state.views.root.purge) {
      purge(resetForRestart(state), () => AppEventEmitter.emit("RESTART_APP"));
    }
  }

  /** What is saved may be the next user's by now. */
  function follow(change: () => void): void {
    isFollowing = true;
    change();
    isFollowing = false;
  }

  return {
    check,
    whenPurged: () => purged,
    followLogout: () => follow(() => dispatch({ type: UserTypes.LOGOUT_SUCCESS })),
    dropState() {
      follow(() => purge(resetAfterLogout(getState())));
      return purged;
    },
  };
}
