import type { IncomingHttpHeaders } from "node:http";
import { ApiError } from "./api_error";
import type { ChatServer } from "./chat_server";
import { randomToken } from "./random";
import { Reply, type RequestBody } from "./request";
import { readCookie, sessionCookies } from "./sessions";
import { checkSignIn } from "./sign_in";

/*
 * Stands in for the identity providers of an organisation. The app opens the first page in a web view, the
 * visitor signs in, and at the page where it ends the app takes the session from the cookie. When it ends otherwise,
 * that page is the record of an error.
 *
 * Chat servers keep the cookie from scripts. The proxy that puts the web app beside them takes that back, so this
 * server does where it serves the web app itself.
 */
const PROVIDERS = [
  { name: "GitLab", start: "/oauth/gitlab/mobile_login", end: "/signup/gitlab/complete" },
  { name: "Office 365", start: "/oauth/office365/mobile_login", end: "/signup/office365/complete" },
  { name: "SAML", start: "/login/sso/saml?action=mobile", end: "/login/sso/saml" },
];
const SIGN_IN_PATH = "/login/identity/";

/** Only the browser that has begun a sign-in holds its number, and only for a while. */
const STATE_COOKIE = "VESIGNON";
const STATE_LIFETIME_S = 600;

interface SignOnRequest {
  method?: string;
  headers: IncomingHttpHeaders;
}

export function answerSignOn(
  server: ChatServer,
  { method, headers }: SignOnRequest,
  { pathname, search, searchParams }: URL,
  body: RequestBody,
  isReadable: boolean,
): Reply | undefined {
  const started = PROVIDERS.findIndex(({ start }) => start === pathname + search);
  if (started >= 0) {
    const state = randomToken();
    return new Reply(
      Buffer.alloc(0),
      {
        Location: `${SIGN_IN_PATH}${started}?state=${state}`,
        "Set-Cookie": `${STATE_COOKIE}=${state}; Path=/; Max-Age=${STATE_LIFETIME_S}; SameSite=Lax; HttpOnly`,
      },
      302,
    );
  }
  const chosen = pathname.startsWith(SIGN_IN_PATH)
    ? PROVIDERS[Number(pathname.slice(SIGN_IN_PATH.length))]
    : undefined;
  if (chosen) {
    const form = drawForm(chosen.end, searchParams.get("state") ?? "");
    return page(`Sign in to ${server.config.SiteName} with ${chosen.name}`, form);
  }
  if (!PROVIDERS.some(({ end }) => end === pathname)) {
    return undefined;
  }
  return finish(server, headers, method === "POST" ? body.urlEncoded() : searchParams, isReadable);
}

function refuse(reason: string, message: string): never {
  throw new ApiError(401, `api.user.sign_on.${reason}.app_error`, message);
}

function finish(
  server: ChatServer,
  headers: IncomingHttpHeaders,
  answer: URLSearchParams,
  readable: boolean,
): Reply {
  const state = readCookie(headers, STATE_COOKIE);
  if (!state || state !== answer.get("state")) {
    refuse("expired", "This sign-in has expired, or was begun elsewhere. Please begin again.");
  }
  if (answer.has("cancelled")) {
    refuse("cancelled", "You have cancelled the sign-in.");
  }
  const user = checkSignIn(server.store, answer.get("username") ?? "", answer.get("password") ?? "");
  const session = server.sessions.open(user.id, "");
  const { headers: pageHeaders, body } = page("You are signed in", "<p>One moment, the app goes on.</p>");
  const cookies = [...sessionCookies(session, { readable }), `${STATE_COOKIE}=; Path=/; Max-Age=0`];
  return new Reply(body, { ...pageHeaders, "Set-Cookie": cookies });
}

function drawForm(action: string, state: string): string {
  const safeState = state.replace(/\W/g, "");
  return `<form method="post" action="${action}">
    <input type="hidden" name="state" value="${safeState}">
    <label>Username <input name="username" autocapitalize="none" autocomplete="username" required></label>
    <label>Password <input name="password" type="password" autocomplete="current-password" required></label>
    <button>Sign in</button>
  </form>
  <p><a href="${action}?cancelled=1&amp;state=${safeState}">Cancel</a></p>`;
}

function page(title: string, content: string): Reply {
  const html = `<!doctype html>
<html lang="en">
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width">
  <title>${title}</title>
  <style>
    body { max-width: 22rem; margin: 3rem auto; padding: 0 1.5rem; font: 1.125rem/1.5 system-ui, sans-serif }
    h1 { font-size: 1.375rem }
    label { display: block; margin: 1rem 0 }
    input, button { box-sizing: border-box; width: 100%; padding: 0.75rem; font: inherit }
  </style>
  <h1>${title}</h1>
  ${content}
</html>
`;
  return new Reply(Buffer.from(html), {
    "Content-Type": "text/html; charset=utf-8",
    "Cache-Control": "no-store",
  });
}
