// Operations of the server's that no screen offers yet.

import { bindClientFunc, callServer, confirm, toOperation } from "@/actions/conventions";
import { changeProfile, type UserPatch } from "@/actions/people/account";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import type { UserAccessTokenRecord } from "@/model/types/users";
import { getCurrentUserId } from "@/selectors/common";
import { AdminTypes } from "@/state/action_types/admin";
import { UserTypes } from "@/state/action_types/users";
import type { ActionRecord, GetState } from "@/state/types/actions";

/**
 * The one new user goes into the record as a map from id to profile, so the key has to be the id
 * that the server gave.
 */
export const createUser = (user: UserPatch, token?: string, inviteId?: string) =>
  callServer({
    call: () => Vadivi4.createUser(user, token, inviteId),
    records: (created) => [{ type: UserTypes.RECEIVED_PROFILES, data: { [created.id]: created } }],
  });

export const patchUser = bindClientFunc(Vadivi4.patchUser, {
  received: UserTypes.RECEIVED_PROFILE,
  keepsSession: true,
});

/**
 * The patch is made from the arguments, not from the server's answer, and names just the fields
 * that change: here the roles, as the same string that was sent.
 */
export const updateUserRoles = (userId: string, roles: string) =>
  changeProfile(userId, {
    call: () => Vadivi4.updateUserRoles(userId, roles),
    getPatch: () => ({ roles }),
    isSilent: true,
  });

/**
 * The code may be left out, in which case an empty string is sent. The patch takes over the value
 * asked for, so activate = false gives mfa_active: false.
 */
export const updateUserMfa = (userId: string, activate: boolean, code = "") =>
  changeProfile(userId, {
    call: () => Vadivi4.updateUserMfa(userId, activate, code),
    getPatch: () => ({ mfa_active: activate }),
  });

/**
 * A function, so that the time is read when the patch is made and not when the module loads. It is
 * the device's time, which may differ a little from what the server notes.
 */
const withNewPassword = () => ({ last_password_update_at: Date.now() });

export const updateUserPassword = (userId: string, currentPassword: string, newPassword: string) =>
  changeProfile(userId, {
    call: () => Vadivi4.updateUserPassword(userId, currentPassword, newPassword),
    getPatch: withNewPassword,
  });

/**
 * Unlike updateUserPassword, this doesn't ask for the current password. Both use the same patch,
 * so the time of the change is held in the same way.
 */
export const updateUserProfilePassword = (userId: string, newPassword: string) =>
  changeProfile(userId, {
    call: () => Vadivi4.updateUserProfilePassword(userId, newPassword),
    getPatch: withNewPassword,
    family: "UPDATE_USER",
    isSilent: true,
  });

export const updateUserActive = (userId: string, active: boolean) =>
  changeProfile(userId, {
    call: () => Vadivi4.updateUserActive(userId, active),
    // A profile counts as active while delete_at is 0. Activating therefore sets 0, and
    // deactivating sets the device's present time in milliseconds.
    getPatch: () => ({ delete_at: active ? 0 : Date.now() }),
    family: "UPDATE_USER",
  });

/**
 * This and the seven operations after it are bound without options. They name no record type for
 * the answer, so whoever needs it, such as the new secret, has to take it from the operation's
 * result.
 */
export const generateMfaSecret = bindClientFunc(Vadivi4.generateMfaSecret);
export const verifyUserEmail = bindClientFunc(Vadivi4.verifyUserEmail);
export const sendVerificationEmail = bindClientFunc(Vadivi4.sendVerificationEmail);
export const resetUserPassword = bindClientFunc(Vadivi4.resetUserPassword);
export const switchEmailToOAuth = bindClientFunc(Vadivi4.switchEmailToOAuth);
export const switchOAuthToEmail = bindClientFunc(Vadivi4.switchOAuthToEmail);
export const switchEmailToLdap = bindClientFunc(Vadivi4.switchEmailToLdap);
export const switchLdapToEmail = bindClientFunc(Vadivi4.switchLdapToEmail);

export const revokeSession = (userId: string, sessionId: string) =>
  callServer({
    call: () => confirm(Vadivi4.revokeSession(userId, sessionId)),
    // The id of the session stands beside the type, not under data as in most records here. The
    // user's id is needed for the request only.
    records: () => [{ type: UserTypes.RECEIVED_REVOKED_SESSION, sessionId }],
  });

export const revokeAllSessionsForUser = (userId: string) =>
  callServer({
    call: () => confirm(Vadivi4.revokeAllSessionsForUser(userId)),
    records: (_done, getState) => {
      // Compared once the server has answered, against the state of that moment. The record says
      // only whether it was the current user, not whose sessions have ended.
      const isCurrentUser = userId === getCurrentUserId(getState());
      return [{ type: UserTypes.REVOKE_ALL_USER_SESSIONS_SUCCESS, data: { isCurrentUser } }];
    },
  });

export const revokeSessionsForAllUsers = () =>
  callServer({
    call: () => confirm(Vadivi4.revokeSessionsForAllUsers()),
    records: () => [{ type: UserTypes.REVOKE_SESSIONS_FOR_ALL_USERS_SUCCESS }],
  });

/**
 * Every token goes to the admin's part, and one of the current user's own goes to the user's part
 * as well. A token of somebody else thus gives one record, and one's own gives two with the same
 * data.
 */
function receivedToken(token: UserAccessTokenRecord, getState: GetState): ActionRecord[] {
  const isMine = token.user_id === getCurrentUserId(getState());
  const records: ActionRecord[] = [{ type: AdminTypes.RECEIVED_USER_ACCESS_TOKEN, data: token }];
  return isMine ? [...records, { type: UserTypes.RECEIVED_MY_USER_ACCESS_TOKEN, data: token }] : records;
}

/** Only the caller ever sees the text of the token. */
export const createUserAccessToken = (userId: string, description: string) =>
  callServer({
    call: () => Vadivi4.createUserAccessToken(userId, description),
    // The empty token has to come after the spread: in the other order the created text would
    // overwrite it and end up in the records.
    records: (created, getState) => receivedToken({ ...created, token: "" }, getState),
  });

export const getUserAccessToken = (tokenId: string) =>
  callServer({ call: () => Vadivi4.getUserAccessToken(tokenId), records: receivedToken });

/**
 * Wrapped in a function only to give the page size a default. A page that is left out is passed on
 * as undefined.
 */
export const getUserAccessTokens = bindClientFunc(
  (page?: number, perPage: number = General.PROFILE_CHUNK_SIZE) => Vadivi4.getUserAccessTokens(page, perPage),
  { received: AdminTypes.RECEIVED_USER_ACCESS_TOKENS },
);

export const getUserAccessTokensForUser = (
  userId: string,
  page?: number,
  perPage: number = General.PROFILE_CHUNK_SIZE,
) =>
  callServer({
    call: () => Vadivi4.getUserAccessTokensForUser(userId, page, perPage),
    records: (data, getState) => {
      // The user asked for decides, not the tokens in the answer. So an empty list of one's own is
      // recorded in both places too, and can replace an older one.
      const isMine = userId === getCurrentUserId(getState());
      const records: ActionRecord[] = [
        { type: AdminTypes.RECEIVED_USER_ACCESS_TOKENS_FOR_USER, data, userId },
      ];
      return isMine ? [...records, { type: UserTypes.RECEIVED_MY_USER_ACCESS_TOKENS, data }] : records;
    },
  });

type TokenChange = "REVOKED_USER_ACCESS_TOKEN" | "DISABLED_USER_ACCESS_TOKEN" | "ENABLED_USER_ACCESS_TOKEN";

/**
 * Takes the record type and the client's method first, and gives the operation that takes the
 * token's id. The three changes below differ in nothing else. The record carries just the id,
 * because nothing of the server's answer is used.
 */
const changeToken = (type: TokenChange, send: (tokenId: string) => Promise<unknown>) => (tokenId: string) =>
  callServer({ call: () => confirm(send(tokenId)), records: () => [{ type, data: tokenId }] });

export const revokeUserAccessToken = changeToken(
  UserTypes.REVOKED_USER_ACCESS_TOKEN,
  Vadivi4.revokeUserAccessToken,
);
export const disableUserAccessToken = changeToken(
  UserTypes.DISABLED_USER_ACCESS_TOKEN,
  Vadivi4.disableUserAccessToken,
);
export const enableUserAccessToken = changeToken(
  UserTypes.ENABLED_USER_ACCESS_TOKEN,
  Vadivi4.enableUserAccessToken,
);

/**
 * Asks nothing of the server: it only wraps a record that concerns the user's own tokens, not the
 * admin's list.
 */
export const clearUserAccessTokens = () => toOperation({ type: UserTypes.CLEAR_MY_USER_ACCESS_TOKENS });

export const createTermsOfService = bindClientFunc(Vadivi4.createTermsOfService);

export const getTotalUsersStats = bindClientFunc(Vadivi4.getTotalUsersStats, {
  received: UserTypes.RECEIVED_USER_STATS,
});

/**
 * Wrapped for the default page size, which for audits is a constant of its own and not the one for
 * profiles.
 */
export const getUserAudits = bindClientFunc(
  (userId: string, page?: number, perPage: number = General.AUDITS_CHUNK_SIZE) =>
    Vadivi4.getUserAudits(userId, page, perPage),
  { received: UserTypes.RECEIVED_AUDITS },
);
