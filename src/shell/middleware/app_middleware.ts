import type { ActionRecord, BatchRecord, Dispatch, GetState, Operation } from "@/state/types/actions";

/** What the app dispatches: records, and operations that dispatch more of them. */
export type Dispatched = ActionRecord | BatchRecord | Operation<unknown>;

type Step = (dispatched: Dispatched) => unknown;

/** Stands between a dispatch and the reducers. What it returns is the result of the dispatch. */
export type AppMiddleware = (store: { dispatch: Dispatch; getState: GetState }) => (next: Step) => Step;
