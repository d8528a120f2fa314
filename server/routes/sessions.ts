/*
 * Signs users in and out, and lists a user's sessions. Signing in checks the credentials before a
 * session is opened, then hands out its token in a header next to the session's cookies. The first
 * group of routes is public, since it serves people who have no session yet; the second works on
 * the session or user that the router passes in.
 */
import { OK, Reply } from "../request";
import { publicRoutes, routes } from "../router";
import { CLEARED_COOKIES, sessionCookies } from "../sessions";
import { checkSignIn, findAccount } from "../sign_in";

export const sessionRoutes = [
  ...publicRoutes({
    "POST /users/login": ({ server, body }) => {
      const fields = body.fields();
      // An empty id counts as none: || moves on to login_id where ?? would stop.
      const loginId = fields.optionalText("id") || fields.text("login_id");
      const [password, token] = [fields.optionalText("password"), fields.optionalText("token")];
      const user = checkSignIn(server.store, loginId, password, token);
      const session = server.sessions.open(user.id, fields.optionalText("device_id"));
      return new Reply(user, { Token: session.token, "Set-Cookie": sessionCookies(session) });
    },

    "POST /users/mfa": ({ server, body }) => {
      const user = findAccount(server.store, body.fields().text("login_id"));
      const credentials = user && server.store.credentials.get(user.id);
      // Without an account or stored credentials this is false, just as for an account that has no
      // second factor.
      return { mfa_required: credentials?.mfaSecret !== undefined };
    },

    // The same answer for every address, so that nobody learns who has an account.
    "POST /users/password/reset/send": ({ body }) => {
      body.fields().text("email");
      return OK;
    },
  }),

  ...routes({
    "POST /users/logout": ({ server, session }) => {
      server.sessions.close(session);
      server.sockets.drop(session);
      return new Reply(OK, { "Set-Cookie": CLEARED_COOKIES });
    },

    "PUT /users/sessions/device": ({ session, body }) => {
      session.deviceId = body.fields().optionalText("device_id");
      return OK;
    },

    "GET /users/:self/sessions": ({ server, userId }) => {
      return server.sessions.ofUser(userId).map(({ id, deviceId, createAt, expiresAt }) => {
        // The fields are picked by hand, which keeps the session's token out of the list.
        return { id, device_id: deviceId, create_at: createAt, expires_at: expiresAt };
      });
    },
  }),
];
