/*
 * Calls dispatched functions with dispatch and getState instead of passing them on, and hands
 * everything else to the next step.
 */
import { cleanUrlForLogging } from "@/client/log_url";
import { Vadivi4 } from "@/client/vadivi4";
import type { ReportedError } from "@/model/types/errors";
import type { AppMiddleware } from "@/shell/middleware/app_middleware";
import type { CrashReporter } from "@/shell/middleware/crash_reporter";
import type { ActionResult } from "@/state/types/actions";

function isClientError(error: unknown): error is ReportedError & { url: string } {
  return error instanceof Error && "url" in error && Boolean(error.url);
}

/** Runs operations. One that fails because of the server resolves to the error instead. */
export function createThunkMiddleware({ captureMessage }: CrashReporter): AppMiddleware {
  function report(error: unknown): ActionResult {
    // Errors without a URL are thrown again, so the promise still rejects and programming mistakes
    // don't pass for server failures.
    if (!isClientError(error)) {
      throw error;
    }
    const url = cleanUrlForLogging(Vadivi4.getUrl(), error.url);
    captureMessage(`Caught Vadivi4 error "${error.message}" from "${url}"`);
    return { error };
  }

  return ({ dispatch, getState }) =>
    (next) =>
    (dispatched) => {
      if (typeof dispatched !== "function") {
        return next(dispatched);
      }
      const result = dispatched(dispatch, getState);
      // Covers rejected promises alone. An operation that throws before it returns one throws
      // straight at whoever dispatched it.
      return result instanceof Promise ? result.catch(report) : result;
    };
}
