import { forceLogoutIfNecessary } from "@/actions/conventions";
import { isRefusal } from "@/client/client_error";
import { Vadivi4 } from "@/client/vadivi4";
import type { ReportedError } from "@/model/types/errors";
import { spreadPause } from "@/platform/network/retry_pause";
import type { AppMiddleware } from "@/shell/middleware/app_middleware";
import { isLogout } from "@/shell/outbox/offline_reducer";
import {
  OFFLINE_ACTION_COMPLETE,
  OFFLINE_BUSY,
  OFFLINE_COMPLETE_RETRY,
  OFFLINE_SCHEDULE_RETRY,
  OFFLINE_SEND,
} from "@/state/action_types/outbox";
import { PostTypes } from "@/state/action_types/posts";
import { isBatch } from "@/state/batch_actions";
import type { OfflineMeta } from "@/state/types/actions";
import type { QueuedRecord } from "@/state/types/offline";

const MAX_RETRIES = 10;
const LONGEST_DELAY_MS = 30_000;

/** How long to wait before the next attempt; nothing when there should be none. */
function getRetryDelay(
  error: ReportedError,
  retries: number,
  maxRetry = MAX_RETRIES + 1,
): number | undefined {
  if (retries >= maxRetry || isRefusal(error)) {
    return undefined;
  }
  return spreadPause(Math.min(1000 * 2 ** retries, LONGEST_DELAY_MS));
}

async function attempt(effect: OfflineMeta["effect"]): Promise<{ result?: unknown; error?: ReportedError }> {
  try {
    return { result: await effect() };
  } catch (error) {
    return { error: typeof error === "object" && error ? error : new Error(String(error)) };
  }
}

function findMistake({ effect, commit }: Partial<OfflineMeta>): string | undefined {
  if (typeof effect !== "function") {
    return "Offline Action: effect must be a function.";
  }
  if (!commit) {
    return "Offline Action: commit action must be present.";
  }
  return undefined;
}

const isMessage = ({ type }: QueuedRecord): boolean => type === PostTypes.RECEIVED_NEW_POST;

/**
 * Sends the queued records to the server, then confirms each change or takes it back. Messages wait for each other
 * alone: one setting that the server can't store must not hold them up. All other records wait for what is before them.
 */
export const offlineMiddleware: AppMiddleware = ({ dispatch, getState }) => {
  /** The transactions under way. The state forgets them when a saved state is restored meanwhile. */
  const inFlight = new Set<number>();
  let retryTimer: ReturnType<typeof setTimeout> | undefined;
  let isCompleting = false;

  /** The next record waits for all that follows from this one, or of messages that fail together the last fails first. */
  function complete(record: QueuedRecord, success: boolean, result: unknown): void {
    isCompleting = true;
    try {
      finish(record, success, result);
    } finally {
      isCompleting = false;
      advanceQueue(false);
    }
  }

  function finish({ meta }: QueuedRecord, success: boolean, result: unknown): void {
    const completion = success ? meta.offline.commit : meta.offline.rollback;
    const completed = { transaction: meta.transaction, success, completed: true };
    if (typeof completion === "object") {
      dispatch(
        Object.assign({}, completion, { payload: result, meta: { ...completion.meta, ...completed } }),
      );
      return;
    }
    dispatch({ type: OFFLINE_ACTION_COMPLETE, meta: completed });
    // Whoever wrote the record knows what its own effect resolves to.
    (completion as ((success: boolean, result: unknown) => unknown) | undefined)?.(success, result);
  }

  async function send(record: QueuedRecord, retries: number): Promise<void> {
    const { offline, transaction } = record.meta;
    inFlight.add(transaction);
    dispatch({ type: OFFLINE_BUSY, payload: { busy: true } });
    const session = Vadivi4.sessionSignal;
    const outcome = await attempt(offline.effect);
    if (outcome.error && !session.aborted) {
      forceLogoutIfNecessary(outcome.error, dispatch, getState);
    }
    // The user has signed out: neither the answer nor the failure concerns anyone any more.
    if (!inFlight.delete(transaction)) {
      return;
    }
    if (!outcome.error) {
      complete(record, true, outcome.result);
      return;
    }
    const delay = getRetryDelay(outcome.error, retries, offline.maxRetry);
    if (delay === undefined) {
      complete(record, false, outcome.error);
      return;
    }
    offline.onRetryScheduled?.();
    dispatch({ type: OFFLINE_SCHEDULE_RETRY, payload: { delay } });
  }

  function advanceQueue(isForced: boolean): void {
    if (isCompleting) {
      return;
    }
    const { outbox, online, retryScheduled, retryCount } = getState().offline;
    const [head] = outbox;
    const isIdle = ({ meta }: QueuedRecord) => !inFlight.has(meta.transaction);
    if (!online && !isForced) {
      if (head?.meta.offline.offlineRollback && isIdle(head)) {
        complete(head, false, {});
      }
      return;
    }
    const due = [retryScheduled && !isForced ? undefined : head, outbox.find(isMessage)];
    const next = due.find((record) => record && isIdle(record));
    if (!next) {
      return;
    }
    const mistake = findMistake(next.meta.offline);
    if (mistake) {
      dispatch({
        type: OFFLINE_ACTION_COMPLETE,
        meta: { transaction: next.meta.transaction, completed: true },
      });
      throw new Error(mistake);
    }
    // The queue advances again with the record by which this begins.
    send(next, retryCount);
  }

  return (next) => (dispatched) => {
    const record = typeof dispatched === "function" || isBatch(dispatched) ? undefined : dispatched;
    if (typeof dispatched !== "function" && isLogout(dispatched)) {
      inFlight.clear();
      clearTimeout(retryTimer);
    }
    const result = next(dispatched);
    if (record?.type === OFFLINE_SCHEDULE_RETRY) {
      const payload = getState().offline.retryToken;
      retryTimer = setTimeout(
        () => dispatch({ type: OFFLINE_COMPLETE_RETRY, payload }),
        record.payload.delay,
      );
    }
    advanceQueue(record?.type === OFFLINE_SEND);
    return result;
  };
};
