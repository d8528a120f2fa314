import { type AsyncOperation, bindClientFunc } from "@/actions/conventions";
import { askOnce } from "@/actions/people/ask_once";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import type { StatusRecord, UserStatus } from "@/model/types/users";
import { getCurrentUserId } from "@/selectors/common";
import { getLiveConnection } from "@/selectors/general";
import { getVisibleOutsideIds, getVisibleTeammate } from "@/selectors/preferences";
import { getStatusForUserId } from "@/selectors/users";
import { UserTypes } from "@/state/action_types/users";
import type { Dispatch, GetState, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { debounce } from "@/utils/debounce";

/*
 * Presence is kept fresh of the user, of the people in the sidebar, and of those on screen. Of anybody else it may be old,
 * and is asked for when they appear.
 */

const BATCH_MS = 20;

/** When the server last told of each person. */
const toldAt = new Map<string, number>();

/** In how many places each person is on screen. */
const places = new Map<string, number>();

let refreshTimer: ReturnType<typeof setInterval> | undefined;

function noteTold(userIds: readonly string[]): void {
  const now = Date.now();
  for (const id of userIds) {
    toldAt.set(id, now);
  }
}

const loadStatuses = bindClientFunc(Vadivi4.getStatusesByIds, { received: UserTypes.RECEIVED_STATUSES });

export const getStatusesByIds =
  (userIds: string[]): AsyncOperation<StatusRecord[]> =>
  async (dispatch) => {
    const result = await dispatch(loadStatuses(userIds));
    if (result.data) {
      noteTold(userIds);
    }
    return result;
  };

export const loadPresence = askOnce(getStatusesByIds);

/** What a live event tells. */
export const receivedStatus =
  (user_id: string, status: UserStatus): Operation =>
  (dispatch) => {
    noteTold([user_id]);
    dispatch({ type: UserTypes.RECEIVED_STATUSES, data: [{ user_id, status }] });
  };

function isUnsure(state: StoreState, userId: string): boolean {
  if (!getStatusForUserId(state, userId)) {
    return true;
  }
  const connection = getLiveConnection(state);
  const isKeptFresh = connection > 0 && refreshTimer !== undefined;
  const latest = Math.max(connection, Date.now() - General.STATUS_INTERVAL);
  return isKeptFresh && (toldAt.get(userId) ?? 0) < latest;
}

const awaited = new Set<string>();

const loadAwaited = debounce((dispatch: Dispatch, getState: GetState) => {
  const userIds = [...awaited].filter((id) => isUnsure(getState(), id));
  awaited.clear();
  dispatch(loadPresence(userIds));
}, BATCH_MS);

/** Many people who appear at once make one question. */
export function getStatusesByIdsBatchedDebounced(userId: string): Operation {
  awaited.add(userId);
  return loadAwaited;
}

/** Somebody is on screen from now on, until what this gives back is called. */
export function showPresence(userId: string): Operation<() => void> {
  return (dispatch) => {
    const earlier = places.get(userId) ?? 0;
    places.set(userId, earlier + 1);
    if (earlier === 0) {
      dispatch(getStatusesByIdsBatchedDebounced(userId));
    }
    return () => {
      const others = (places.get(userId) ?? 0) - 1;
      if (others > 0) {
        places.set(userId, others);
      } else {
        places.delete(userId);
      }
    };
  };
}

/** Asks anew for the presence of everybody of whom it is kept fresh. */
export function reloadStatuses(): Operation {
  return (dispatch, getState) => {
    const state = getState();
    const sidebar = [...getVisibleTeammate(state), ...getVisibleOutsideIds(state)];
    const userIds = new Set([getCurrentUserId(state), ...sidebar, ...places.keys()]);
    dispatch(loadPresence([...userIds].filter(Boolean)));
  };
}

export function startPeriodicStatusUpdates(): AsyncOperation {
  return async (dispatch) => {
    clearInterval(refreshTimer);
    refreshTimer = setInterval(() => dispatch(reloadStatuses()), General.STATUS_INTERVAL);
    return { data: true };
  };
}

export function stopPeriodicStatusUpdates(): AsyncOperation {
  return async () => {
    clearInterval(refreshTimer);
    refreshTimer = undefined;
    return { data: true };
  };
}
