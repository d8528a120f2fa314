import type { ErrorsState } from "@/model/types/errors";
import { ErrorTypes } from "@/state/action_types/errors";
import { createLastingReducer } from "@/state/reducers/create_reducer";

/** Each failed call adds an entry, and the log is saved with every change. */
const MAX_ENTRIES = 500;

export const errorsReducer = createLastingReducer<ErrorsState>([], {
  [ErrorTypes.LOG_ERROR]: (log, { displayable, error = null }) =>
    [...log, { displayable, error, date: new Date().toUTCString() }].slice(-MAX_ENTRIES),
  [ErrorTypes.DISMISS_ERROR]: (log, { index }) => log.filter((_entry, position) => position !== index),
  [ErrorTypes.RESTORE_ERRORS]: (_log, { data }) => data,
  [ErrorTypes.CLEAR_ERRORS]: () => [],
});
