/**
 * Replaces the global handler for uncaught errors, except in development, where the existing one
 * stays.
 */
type ErrorHandler = (error: unknown, isFatal: boolean) => void;

interface ErrorUtils {
  setGlobalHandler(handler: ErrorHandler): void;
}

declare const ErrorUtils: ErrorUtils;

export function setUncaughtErrorHandler(handler: ErrorHandler): void {
  if (!__DEV__) {
    ErrorUtils.setGlobalHandler(handler);
  }
}
