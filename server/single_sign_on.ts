import { ApiError } from "./api_error";
import type { ChatServer } from "./chat_server";
import { isPassword } from "./passwords";
import { Reply, type RequestBody } from "./request";
import { sessionCookies } from "./sessions";

/*
 * Stands in for the identity providers of an organisation. The app opens the first page in a web view, the
 * visitor signs in, and at the page where it ends the app takes the session from the cookie.
 */
const PROVIDERS = [
  { name: "GitLab", start: "/oauth/gitlab/mobile_login", end: "/signup/gitlab/complete" },
  { name: "Office 365", start: "/oauth/office365/mobile_login", end: "/signup/office365/complete" },
  { name: "SAML", start: "/login/sso/saml?action=mobile", end: "/login/sso/saml" },
];
const SIGN_IN_PATH = "/identity/";

export function answerSignOn(
  server: ChatServer,
  method: string | undefined,
  { pathname, search }: URL,
  body: RequestBody,
): Reply | undefined {
  const started = PROVIDERS.findIndex(({ start }) => start === pathname + search);
  if (started >= 0) {
    return new Reply(Buffer.alloc(0), { Location: `${SIGN_IN_PATH}${started}` }, 302);
  }
  const chosen = pathname.startsWith(SIGN_IN_PATH)
    ? PROVIDERS[Number(pathname.slice(SIGN_IN_PATH.length))]
    : undefined;
  if (chosen) {
    return page(`Sign in to ${server.config.SiteName} with ${chosen.name}`, signInForm(chosen.end));
  }
  if (!PROVIDERS.some(({ end }) => end === pathname)) {
    return undefined;
  }
  const form = method === "POST" ? body.urlEncoded() : new URLSearchParams();
  const user = server.store.findUserByName(form.get("username") ?? "");
  const credentials = user && server.store.credentials.get(user.id);
  if (!credentials || !isPassword(form.get("password") ?? "", credentials.password)) {
    throw new ApiError(401, "api.user.oauth.sign_in.app_error", "The identity provider did not know you.");
  }
  const session = server.sessions.open(user.id, "");
  const { headers, body: content } = page("You are signed in", "<p>One moment, the app goes on.</p>");
  return new Reply(content, { ...headers, "Set-Cookie": sessionCookies(session, { readable: true }) });
}

function signInForm(action: string): string {
  return `<form method="post" action="${action}">
    <label>Username <input name="username" autocapitalize="none" autocomplete="username" required></label>
    <label>Password <input name="password" type="password" autocomplete="current-password" required></label>
    <button>Sign in</button>
  </form>`;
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
