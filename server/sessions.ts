/*
 * Keeps the sessions of signed-in users in memory, so they end with the process. A session is
 * found by its token, which a request brings in a header or in a cookie. The cookie helpers write
 * and clear what readToken and readCookie look for, so names and attributes have to stay in step.
 */
import type { IncomingHttpHeaders } from "node:http";
import { randomId, randomToken } from "./random";

/**
 * In seconds, as Max-Age wants it. The expiry in a session is in milliseconds, hence the factor of
 * 1000.
 */
const LIFETIME_S = 30 * 24 * 60 * 60;

const SESSION_COOKIE = "CVAUTHTOKEN";
export const CSRF_COOKIE = "VEVIRI";

export interface Session {
  id: string;
  token: string;
  csrfToken: string;
  userId: string;
  deviceId: string;
  createAt: number;
  expiresAt: number;
}

export class Sessions {
  private readonly byToken = new Map<string, Session>();

  open(userId: string, deviceId: string): Session {
    const createAt = Date.now();
    const session = {
      id: randomId(),
      token: randomToken(),
      csrfToken: randomToken(),
      userId,
      deviceId,
      createAt,
      expiresAt: createAt + LIFETIME_S * 1000,
    };
    this.byToken.set(session.token, session);
    return session;
  }

  find(token: string): Session | undefined {
    const session = this.byToken.get(token);
    // The end is fixed when the session opens, and finding it doesn't move it.
    return session && session.expiresAt > Date.now() ? session : undefined;
  }

  ofUser(userId: string): Session[] {
    return [...this.byToken.values()].filter((session) => session.userId === userId);
  }

  close(session: Session): void {
    this.byToken.delete(session.token);
  }

  closeAll(): void {
    this.byToken.clear();
  }
}

/** The token that a request carries, and whether the browser added it by itself. */
export function readToken(headers: IncomingHttpHeaders): { token: string; fromCookie: boolean } {
  const [scheme = "", token = ""] = (headers.authorization ?? "").split(" ");
  // The header goes before the cookie. Another scheme, or a missing token, falls through to the
  // cookie, whose token is empty if there is none.
  if (scheme.toLowerCase() === "bearer" && token) {
    return { token, fromCookie: false };
  }
  return { token: readCookie(headers, SESSION_COOKIE), fromCookie: true };
}

export function readCookie(headers: IncomingHttpHeaders, name: string): string {
  for (const cookie of (headers.cookie ?? "").split("; ")) {
    // The equals sign belongs to the comparison, so that a longer name with the same beginning
    // doesn't match.
    if (cookie.startsWith(`${name}=`)) {
      return cookie.slice(name.length + 1);
    }
  }
  return "";
}

// SameSite keeps other sites from opening a live connection in a visitor's name.
export function sessionCookies(session: Session, { readable = false } = {}): string[] {
  // Scripts in the page can read the second cookie, but the first only if the caller asks for it.
  const attributes = `Path=/; Max-Age=${LIFETIME_S}; SameSite=Lax`;
  return [
    `${SESSION_COOKIE}=${session.token}; ${attributes}${readable ? "" : "; HttpOnly"}`,
    `${CSRF_COOKIE}=${session.csrfToken}; ${attributes}`,
  ];
}

/**
 * A browser drops a cookie only if the path is the one it was set with.
 */
export const CLEARED_COOKIES = [SESSION_COOKIE, CSRF_COOKIE].map((name) => `${name}=; Path=/; Max-Age=0`);
