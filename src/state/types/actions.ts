import type { ReportedError } from "@/model/types/errors";
import type { ActionFields, PlainActionType } from "@/state/types/action_fields";
import type { StoreState } from "@/state/types/store";

/**
 * Every change to the state is a plain record whose `type` says what happened. `ActionFields` lists what each
 * type carries, so that neither a dispatch nor a reducer can mistake a field. A type without an entry there is
 * plain: it may carry `data` and `error`, which no reducer relies on.
 */
export type ActionType = keyof ActionFields | PlainActionType;

export interface ActionMeta {
  offline?: OfflineMeta;
  /** The record's number in the queue of unsent changes. */
  transaction?: number;
  completed?: boolean;
  success?: boolean;
  batch?: never;
}

type RecordWithFields<T extends keyof ActionFields> = {
  [K in T]: { type: K; meta?: ActionMeta; payload?: unknown } & ActionFields[K];
}[T];

interface PlainRecord<T extends PlainActionType> {
  type: T;
  data?: unknown;
  error?: unknown;
  meta?: ActionMeta;
  payload?: unknown;
}

/** `ActionRecord` is any record, `ActionRecord<"RECEIVED_ME">` the one of that type. */
export type ActionRecord<T extends ActionType = ActionType> =
  | RecordWithFields<Extract<T, keyof ActionFields>>
  | ([Extract<T, PlainActionType>] extends [never] ? never : PlainRecord<Extract<T, PlainActionType>>);

/** Records that are applied in order, in one step. */
export interface BatchRecord {
  /** A label; nothing depends on it. */
  type: string;
  meta: { batch: true; isAnswer?: true };
  payload: (ActionRecord | BatchRecord)[];
}

/** How a record that is applied at once also reaches the server. */
export interface OfflineMeta {
  /** Starts the server call. */
  effect: () => Promise<unknown>;
  /** A function is called with true and what the effect resolved to, whose type it knows. */
  commit: ActionRecord | ((success: boolean, result: never) => unknown);
  /** A function is called with false and the error, which is empty when the device was offline. */
  rollback?: ActionRecord | ((success: boolean, error: ReportedError) => unknown);
  /** Give up once this many retries have failed. */
  maxRetry?: number;
  /** Give up at once while the device is offline. */
  offlineRollback?: boolean;
  /** Drop the queued records of the same type first. */
  cancel?: boolean;
  onRetryScheduled?: () => void;
}

/** What every asynchronous operation resolves to; it never throws to its caller. */
export type ActionResult<T = true> =
  { data: T; error?: undefined } | { error: ReportedError; data?: undefined };

export type GetState = () => StoreState;

export interface Dispatch {
  <Result>(operation: Operation<Result>): Result;
  <Record extends ActionRecord | BatchRecord>(record: Record): Record;
}

/** A function that the store runs with its dispatch and its state, handing back what it returns. */
export type Operation<Result = void> = (dispatch: Dispatch, getState: GetState) => Result;
