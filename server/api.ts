/*
 * Leads a request from its method and path to a Reply. answerApi finds the route first, so an
 * unknown path is refused before anybody looks at the session. A public route gets the bare
 * request; the others also get the session, the user id and the path's parameters from signIn,
 * which relies on authenticate. Refusals are thrown as ApiError and not returned, so the caller
 * has to catch them.
 */
import type { IncomingMessage } from "node:http";
import { ApiError, forbidden, sessionExpired } from "./api_error";
import type { ChatServer } from "./chat_server";
import { type PublicRequest, Reply, type RequestBody } from "./request";
import { createRouter } from "./router";
import { channelRoutes } from "./routes/channels";
import { emojiRoutes } from "./routes/emojis";
import { fileRoutes } from "./routes/files";
import { integrationRoutes } from "./routes/integrations";
import { outsideRoutes } from "./routes/outside";
import { postRoutes } from "./routes/posts";
import { preferenceRoutes } from "./routes/preferences";
import { reactionRoutes } from "./routes/reactions";
import { sessionRoutes } from "./routes/sessions";
import { systemRoutes } from "./routes/system";
import { teamRoutes } from "./routes/teams";
import { userRoutes } from "./routes/users";
import { CSRF_COOKIE, readCookie, readToken, type Session } from "./sessions";

export const API_PATH = "/api/v4";

const findRoute = createRouter([
  ...sessionRoutes,
  ...systemRoutes,
  ...userRoutes,
  ...teamRoutes,
  ...channelRoutes,
  ...postRoutes,
  ...preferenceRoutes,
  ...reactionRoutes,
  ...outsideRoutes,
  ...integrationRoutes,
  ...fileRoutes,
  ...emojiRoutes,
]);

/** Answers a request below "/api/v4". Whatever happens, the answer is a record or a picture. */
export async function answerApi(
  server: ChatServer,
  { method = "GET", headers }: Pick<IncomingMessage, "method" | "headers">,
  url: URL,
  body: RequestBody,
): Promise<Reply> {
  // The prefix is cut off by its length without a test, so callers must pass only paths that begin
  // with it: "/api/v4/users/me" becomes "/users/me".
  const found = findRoute(method, url.pathname.slice(API_PATH.length));
  if (!found) {
    throw new ApiError(
      501,
      "api.not_implemented.app_error",
      `${method} ${url.pathname} is not offered here.`,
    );
  }
  const { route, params } = found;
  const request: PublicRequest = { server, query: url.searchParams, headers, body };
  // signIn is evaluated as part of the argument, so if it throws, the handler never starts.
  const answer = await ("public" in route.answer
    ? route.answer.public(request)
    : route.answer.signedIn({ ...request, ...signIn(server, method, headers, params) }));
  // Handlers may return a plain value; those that need more control build the Reply themselves.
  return answer instanceof Reply ? answer : new Reply(answer);
}

function signIn(
  server: ChatServer,
  method: string,
  headers: IncomingMessage["headers"],
  params: Record<string, string>,
) {
  const session = authenticate(server, method, headers);
  const { userId } = session;
  // A route without this parameter falls back to "me" and passes. Where it exists, it must be "me"
  // or the id of the person signed in.
  const { self = "me" } = params;
  if (self !== "me" && self !== userId) {
    throw forbidden();
  }
  // Handlers thus get a real id and need not know "me". The parameters are copied, not changed in
  // place.
  return { session, userId, params: params.user === "me" ? { ...params, user: userId } : params };
}

function authenticate(server: ChatServer, method: string, headers: IncomingMessage["headers"]): Session {
  const { token, fromCookie } = readToken(headers);
  const session = server.sessions.find(token);
  if (!session) {
    throw sessionExpired();
  }
  // A browser adds cookies to requests of other sites too; only our own pages can read this one.
  const csrfToken = headers["x-csrf-token"];
  // A token that did not come from a cookie skips this test, as does a GET. The header must also
  // be there at all, so that a missing header can't match a missing cookie.
  if (fromCookie && method !== "GET" && (!csrfToken || csrfToken !== readCookie(headers, CSRF_COOKIE))) {
    throw forbidden("The CSRF token is missing.");
  }
  return session;
}
