type ErrorHandler = (error: unknown, isFatal: boolean) => void;

/**
 * Errors of foreign scripts carry no error value and are left out. None of these is fatal: the page goes on
 * unless the error removes the whole screen tree, which the root's error boundary sees.
 */
export function setUncaughtErrorHandler(handler: ErrorHandler): void {
  window.addEventListener("error", ({ error }) => {
    if (error) {
      handler(error, false);
    }
  });
}
