import type { Breadcrumb } from "@/shell/crash_reports";

/** Where the store tells what happened before a crash, and what failed without one. */
export interface CrashReporter {
  addBreadcrumb(breadcrumb: Breadcrumb): void;
  captureMessage(message: string): void;
  captureException(error: unknown): void;
}
