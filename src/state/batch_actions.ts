import type { ActionRecord, BatchRecord } from "@/state/types/actions";

/** One step for several records: subscribers see only the state after the last. */
export function batchActions(payload: BatchRecord["payload"], type = "BATCHING_REDUCER.BATCH"): BatchRecord {
  return { type, meta: { batch: true }, payload };
}

export function isBatch(record: ActionRecord | BatchRecord): record is BatchRecord {
  return record.meta?.batch === true;
}

/** Hands the reducer the records of a batch one by one; the batch itself it never sees. */
export function enableBatching<State>(
  reducer: (state: State | undefined, action: ActionRecord) => State,
): (state: State | undefined, record: ActionRecord | BatchRecord) => State {
  return function reduce(state, record) {
    if (!isBatch(record)) {
      return reducer(state, record);
    }
    return record.payload.reduce<State | undefined>(reduce, state) ?? reducer(state, { type: "do_nothing" });
  };
}
