export interface Breadcrumb {
  category: string;
  message: string;
  data?: Record<string, string>;
}

/** Where the store tells what happened before a crash, and what failed without one. */
export interface CrashReporter {
  addBreadcrumb(breadcrumb: Breadcrumb): void;
  captureMessage(message: string): void;
  captureException(error: unknown): void;
}
