import type { UserRecord } from "@/model/types/users";
import { ApiError } from "../api_error";
import { isAuthenticatorCode, isPassword } from "../passwords";
import { requireSelf } from "../permissions";
import { OK, Reply } from "../request";
import { publicRoutes, routes } from "../router";
import { CLEARED_COOKIES, sessionCookies } from "../sessions";
import type { Store } from "../store";

function refusal(id: string, message: string): ApiError {
  return new ApiError(401, id, message);
}

function findAccount(store: Store, loginId: string): UserRecord | undefined {
  const wanted = loginId.trim().toLowerCase();
  const byName = store.findUserByName(wanted);
  return byName ?? [...store.users.values()].find((user) => user.email.toLowerCase() === wanted);
}

export const sessionRoutes = [
  ...publicRoutes({
    "POST /users/login": ({ server, body }) => {
      const { store, sessions } = server;
      const fields = body.fields();
      const user = fields.has("id")
        ? store.users.get(fields.text("id"))
        : findAccount(store, fields.text("login_id"));
      const credentials = user && store.credentials.get(user.id);
      if (!credentials || user.delete_at > 0) {
        throw refusal(
          "store.sql_user.get_for_login.app_error",
          "There is no account with these credentials.",
        );
      }
      if (!isPassword(fields.optionalText("password"), credentials.password)) {
        throw refusal("api.user.check_user_password.invalid.app_error", "The password is wrong.");
      }
      const { mfaSecret } = credentials;
      if (mfaSecret && !isAuthenticatorCode(fields.optionalText("token"), mfaSecret)) {
        throw refusal(
          "mfa.validate_token.authenticate.app_error",
          "The authentication code is missing or wrong.",
        );
      }
      const session = sessions.open(user.id, fields.optionalText("device_id"));
      return new Reply(user, { Token: session.token, "Set-Cookie": sessionCookies(session) });
    },

    "POST /users/mfa": ({ server, body }) => {
      const user = findAccount(server.store, body.fields().text("login_id"));
      const credentials = user && server.store.credentials.get(user.id);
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

    "GET /users/:user/sessions": ({ server, userId, params }) => {
      requireSelf(userId, params.user);
      return server.sessions.ofUser(userId).map(({ id, deviceId, createAt, expiresAt }) => {
        return { id, device_id: deviceId, create_at: createAt, expires_at: expiresAt };
      });
    },
  }),
];
