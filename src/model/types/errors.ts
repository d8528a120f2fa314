import type { FilledMessage } from "@/i18n/message";

/** What is known of a failure. A failed server call has at least `message` and `url`. */
export interface ReportedError {
  /** Its kind, such as "TypeError". */
  name?: string;
  message?: string;
  url?: string;
  intl?: FilledMessage;
  server_error_id?: string;
  status_code?: number;
  stack?: string;
}

export interface ErrorLogEntry {
  displayable: boolean;
  error: ReportedError | null;
  /** Such as "Sun, 06 Nov 1994 08:49:37 GMT". */
  date: string;
}

/** Oldest first. */
export type ErrorsState = ErrorLogEntry[];
