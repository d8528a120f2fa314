import type { UserRecord } from "@/model/types/users";
import { ApiError } from "./api_error";
import { hashPassword, isAuthenticatorCode, isPassword } from "./passwords";
import type { Store } from "./store";

const FREE_TRIES = 5;
const LONGEST_WAIT_MS = 60_000;

export interface WrongTries {
  count: number;
  /** Until then, nobody may try again. */
  waitUntil: number;
}

/** Names without an account cost the same time as others. */
const NOBODY = hashPassword("");

function checkTries({ wrongTries }: Store, loginId: string, now: number): void {
  const seconds = Math.ceil(((wrongTries.get(loginId)?.waitUntil ?? 0) - now) / 1000);
  if (seconds > 0) {
    const message = `Too many wrong passwords. Please try again in ${seconds} seconds.`;
    throw new ApiError(429, "api.user.login.too_many_tries.app_error", message);
  }
}

/** After a few wrong passwords, each further one doubles the time until the next. */
function countWrongTry({ wrongTries }: Store, loginId: string, now: number): void {
  const count = (wrongTries.get(loginId)?.count ?? 0) + 1;
  const wait = count < FREE_TRIES ? 0 : Math.min(LONGEST_WAIT_MS, 1000 * 2 ** (count - FREE_TRIES));
  wrongTries.delete(loginId);
  wrongTries.set(loginId, { count, waitUntil: now + wait });
  for (const [oldest, { waitUntil }] of wrongTries) {
    if (waitUntil + LONGEST_WAIT_MS > now) {
      break;
    }
    wrongTries.delete(oldest);
  }
}

/** By id, username or e-mail address. */
export function findAccount(store: Store, loginId: string): UserRecord | undefined {
  const name = loginId.trim().toLowerCase();
  return (
    store.users.get(name) ??
    store.findUserByName(name) ??
    [...store.users.values()].find((user) => user.email.toLowerCase() === name)
  );
}

/**
 * The person to whom name and password belong. The answer never tells whether the name alone exists. Without a token,
 * even an empty one, somebody else has seen to the second factor.
 */
export function checkSignIn(store: Store, loginId: string, password: string, token?: string): UserRecord {
  const name = loginId.trim().toLowerCase();
  const now = Date.now();
  checkTries(store, name, now);
  const user = findAccount(store, name);
  const credentials = user?.delete_at === 0 ? store.credentials.get(user.id) : undefined;
  const isRight = isPassword(password, credentials?.password ?? NOBODY);
  if (!user || !credentials || !isRight) {
    countWrongTry(store, name, now);
    const message = "There is no account with these credentials.";
    throw new ApiError(401, "store.sql_user.get_for_login.app_error", message);
  }
  const { mfaSecret } = credentials;
  if (mfaSecret && token !== undefined && !isAuthenticatorCode(token, mfaSecret)) {
    if (token) {
      countWrongTry(store, name, now);
    }
    const message = "The authentication code is missing or wrong.";
    throw new ApiError(401, "mfa.validate_token.authenticate.app_error", message);
  }
  store.wrongTries.delete(name);
  return user;
}
