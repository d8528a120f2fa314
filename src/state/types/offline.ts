import type { ActionMeta, ActionRecord, OfflineMeta } from "@/state/types/actions";

/** A record that was applied at once and still has to reach the server. */
export type QueuedRecord = ActionRecord & {
  meta: ActionMeta & { offline: OfflineMeta; transaction: number };
};

/** The queue of unsent changes. */
export interface OfflineState {
  /** A send is in flight. */
  busy: boolean;
  /** The number of the last queued record. */
  lastTransaction: number;
  online: boolean;
  /** Oldest first. */
  outbox: QueuedRecord[];
  retryToken: number;
  retryCount: number;
  retryScheduled: boolean;
}
