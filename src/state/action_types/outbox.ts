/** The records by which the queue of unsent changes keeps its own state. */
export const OFFLINE_STATUS_CHANGED = "Offline/STATUS_CHANGED";
export const OFFLINE_SCHEDULE_RETRY = "Offline/SCHEDULE_RETRY";
export const OFFLINE_COMPLETE_RETRY = "Offline/COMPLETE_RETRY";
export const OFFLINE_SEND = "Offline/SEND";
export const OFFLINE_BUSY = "Offline/BUSY";
export const OFFLINE_ACTION_COMPLETE = "@@OFFLINE_ACTION_COMPLETE";
export const PERSIST_REHYDRATE = "persist/REHYDRATE";
