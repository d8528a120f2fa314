import type { AppMiddleware } from "@/shell/middleware/app_middleware";
import type { CrashReporter } from "@/shell/middleware/crash_reporter";
import { isBatch } from "@/state/batch_actions";

const BREADCRUMB_ACTION = "state-record";

/** Leaves a trail of what happened for the report of a crash: the types of the records, nothing of their content. */
export function createSentryMiddleware({ addBreadcrumb }: CrashReporter): AppMiddleware {
  return () => (next) => (dispatched) => {
    if (typeof dispatched !== "function") {
      const { type: message } = dispatched;
      const data = isBatch(dispatched)
        ? Object.fromEntries(dispatched.payload.map(({ type }, index) => [index, type]))
        : undefined;
      addBreadcrumb({ category: BREADCRUMB_ACTION, message, data });
    }
    return next(dispatched);
  };
}
