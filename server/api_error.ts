/**
 * Carries a refusal as an exception, with an HTTP status, an id for programs and a message for
 * people. The helpers below return such an error for the caller to throw, except found, which
 * throws by itself.
 */
export class ApiError extends Error {
  constructor(
    readonly status: number,
    readonly id: string,
    message: string,
  ) {
    super(message);
  }
}

export function badRequest(reason: string, id = "api.context.invalid_param.app_error"): ApiError {
  return new ApiError(400, id, reason);
}

export function notFound(what: string): ApiError {
  return new ApiError(404, `store.${what}.missing.app_error`, `There is no such ${what}.`);
}

/** For what a request names: there must be such a thing. */
export function found<Value>(value: Value | undefined, what: string): Value {
  // Only undefined counts as missing; null, 0 and "" are passed on as values.
  if (value === undefined) {
    throw notFound(what);
  }
  return value;
}

export function forbidden(message = "You do not have the appropriate permissions."): ApiError {
  return new ApiError(403, "api.context.permissions.app_error", message);
}

export function sessionExpired(): ApiError {
  return new ApiError(
    401,
    "api.context.session_expired.app_error",
    "Invalid or expired session, please login again.",
  );
}
