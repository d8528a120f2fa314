/*
 * Keeps the queue of unsent changes beside the rest of the state. A record with offline metadata
 * joins the queue under a new transaction number, and a completed one removes the entry with that
 * number. Other records update the connection, busy and retry fields. A logout empties the queue
 * first of all, even from within a batch.
 */
import {
  OFFLINE_BUSY,
  OFFLINE_COMPLETE_RETRY,
  OFFLINE_SCHEDULE_RETRY,
  OFFLINE_STATUS_CHANGED,
  PERSIST_REHYDRATE,
} from "@/state/action_types/outbox";
import { UserTypes } from "@/state/action_types/users";
import { isBatch } from "@/state/batch_actions";
import { createLastingReducer } from "@/state/reducers/create_reducer";
import type { ActionRecord, BatchRecord, OfflineMeta } from "@/state/types/actions";
import type { OfflineState } from "@/state/types/offline";
import type { RootState, StoreState } from "@/state/types/store";

type AnyRecord = ActionRecord | BatchRecord;

const EMPTY: OfflineState = {
  busy: false,
  lastTransaction: 0,
  online: false,
  outbox: [],
  retryToken: 0,
  retryCount: 0,
  retryScheduled: false,
};

const reduceQueueRecord = createLastingReducer(EMPTY, {
  [OFFLINE_STATUS_CHANGED]: (state, { payload }) =>
    state.online === payload.online ? state : { ...state, online: payload.online },
  // The flag stands for a send under way, which a restored state can't vouch for.
  [PERSIST_REHYDRATE]: (state) => (state.busy ? { ...state, busy: false } : state),
  // The count lengthens the next pause, which the middleware bases on 1000 ms doubled per retry:
  // 4000 at a count of 2, and capped at 30,000 from 5 on.
  [OFFLINE_SCHEDULE_RETRY]: (state) => ({
    ...state,
    busy: false,
    retryScheduled: true,
    retryCount: state.retryCount + 1,
    retryToken: state.retryToken + 1,
  }),
  [OFFLINE_COMPLETE_RETRY]: (state) => ({ ...state, retryScheduled: false }),
  [OFFLINE_BUSY]: (state, { payload }) => ({ ...state, busy: payload.busy }),
});

function enqueue(state: OfflineState, record: ActionRecord, offline: OfflineMeta): OfflineState {
  const transaction = state.lastTransaction + 1;
  const queued = { ...record, meta: { ...record.meta, offline, transaction } };
  // With cancel set, a new record replaces waiting ones of its type, but not the head while busy,
  // as that may be on its way. From [A1, A2], adding A3 gives [A1, A3] when busy and [A3] when
  // idle.
  const isReplaced = ({ type }: ActionRecord, index: number) =>
    offline.cancel && type === record.type && !(state.busy && index === 0);
  const waiting = state.outbox.filter((other, index) => !isReplaced(other, index));
  return { ...state, lastTransaction: transaction, outbox: [...waiting, queued] };
}

function complete(state: OfflineState, transaction: number | undefined): OfflineState {
  const outbox = state.outbox.filter(({ meta }) => meta.transaction !== transaction);
  // An unknown transaction, such as one dropped by a logout, leaves the state untouched.
  if (outbox.length === state.outbox.length) {
    return state;
  }
  // A message that went past a failing change says nothing of that one.
  const retryCount = outbox[0] === state.outbox[0] ? state.retryCount : 0;
  return { ...state, outbox, retryCount, busy: false };
}

export function isLogout(record: AnyRecord): boolean {
  return isBatch(record) ? record.payload.some(isLogout) : record.type === UserTypes.LOGOUT_SUCCESS;
}

/** The queue of changes that were applied at once and still have to reach the server. */
function reduceQueue(state: OfflineState | undefined = EMPTY, record: AnyRecord): OfflineState {
  // What one user left unsent must not go out in the name of the next. Transactions stay unique.
  if (isLogout(record)) {
    const { online, lastTransaction, retryToken } = state;
    // If the last number was 7, the next user's first record gets 8, so a late completion of 7
    // can't remove it.
    return { ...EMPTY, online, lastTransaction, retryToken };
  }
  // Queue metadata on records inside a batch is not looked at.
  if (isBatch(record)) {
    return state;
  }
  if (record.meta?.offline) {
    return enqueue(state, record, record.meta.offline);
  }
  if (record.meta?.completed) {
    return complete(state, record.meta.transaction);
  }
  return reduceQueueRecord(state, record);
}

/** Adds the queue to the state, where it outlives a reset of all the rest. */
export function createOfflineReducer(
  reduceRest: (state: RootState | undefined, record: AnyRecord) => RootState,
): (state: StoreState | undefined, record: AnyRecord) => StoreState {
  return (state, record) => {
    if (!state) {
      return { ...reduceRest(undefined, record), offline: reduceQueue(undefined, record) };
    }
    const { offline, ...rest } = state;
    const nextRest = reduceRest(rest, record);
    const nextOffline = reduceQueue(offline, record);
    // Returning the same object when neither part changed keeps subscribers from seeing a change.
    // The comparison is with rest, since that is what reduceRest was given.
    return nextRest === rest && nextOffline === offline ? state : { ...nextRest, offline: nextOffline };
  };
}
