/*
 * Drops breadcrumbs and messages, and prints exceptions to the console.
 */
import type { CrashReporter } from "@/shell/middleware/crash_reporter";

export const silentCrashReporter: CrashReporter = {
  addBreadcrumb: () => {},
  captureMessage: () => {},
  captureException: (error) => console.error(error),
};
