/*
 * Builds the requests for accounts, sign-in and sign-out, passwords, profiles, statuses, sessions,
 * access tokens and OAuth grants. Most entries pass a route with a query or body to a request
 * helper. Three private helpers gather what several entries share: both logins go through signIn,
 * the changes of login method through switchLogin, and the OAuth grants through postToServer,
 * which leaves out the base route. The session lives in the shared restClient: logout empties its
 * token and server version, and getProfilesInChannel reads that version to decide whether to send
 * a sort order.
 */
import {
  askAbout,
  exchange,
  get,
  ifSet,
  PER_PAGE_DEFAULT,
  path,
  post,
  put,
  type Query,
  remove,
} from "@/client/request";
import { restClient } from "@/client/rest_client";
import { General } from "@/model/constants/general";
import { isMinimumServerVersion } from "@/model/server_version";
import type { OAuthAppRecord } from "@/model/types/integrations";
import type {
  AuditRecord,
  SessionRecord,
  StatusRecord,
  TermsOfServiceRecord,
  UserAccessTokenRecord,
  UserRecord,
} from "@/model/types/users";
import { buildQueryString } from "@/utils/query_string";

type UserPatch = Partial<UserRecord>;
type UserPatchWithId = UserPatch & Pick<UserRecord, "id">;

/**
 * The second list is optional, so a caller has to allow for its absence as well as for an empty
 * one.
 */
interface UserAutocomplete {
  users: UserRecord[];
  out_of_channel?: UserRecord[];
}

/** The session token comes in a header, which the transport takes from there. */
async function signIn(body: Record<string, string>): Promise<UserRecord> {
  const { data } = await exchange<UserRecord>("post", "/users/login", body);
  return data;
}

/**
 * The OAuth pages hang from the server's own url, not from the base route that the request helpers
 * serve. doFetch is called directly for that reason, and the body is turned into JSON here.
 */
const postToServer = (route: string, body: Record<string, string>) =>
  restClient.doFetch<unknown>(restClient.url + route, { method: "post", body: JSON.stringify(body) });

/**
 * One route serves every change of login method. The pair current_service and new_service in the
 * body gives the direction, so each caller must fill in both.
 */
const switchLogin = (body: Record<string, string>) => post("/users/login/switch", body);

export const userRoutes = {
  // The invitation goes into the query under the short keys t and iid, while the new user alone
  // forms the body.
  createUser: (user: UserPatch, inviteToken?: string, inviteId?: string) =>
    post<UserRecord>(`/users${buildQueryString({ t: ifSet(inviteToken), iid: ifSet(inviteId) })}`, user),
  patchMe: (patch: UserPatch) => put<UserRecord>("/users/me/patch", patch),
  patchUser: (patch: UserPatchWithId) => put<UserRecord>(path`/users/${patch.id}/patch`, patch),
  updateUser: (user: UserPatchWithId) => put<UserRecord>(path`/users/${user.id}`, user),
  updateUserRoles: (userId: string, roles: string) => put(path`/users/${userId}/roles`, { roles }),
  updateUserActive: (userId: string, active: boolean) => put(path`/users/${userId}/active`, { active }),
  // A code matters only when switching on. With activate false the code is replaced by undefined
  // even if the caller passed one.
  updateUserMfa: (userId: string, activate: boolean, code?: string) =>
    put(path`/users/${userId}/mfa`, { activate, code: activate ? code : undefined }),
  generateMfaSecret: (userId: string) => post(path`/users/${userId}/mfa/generate`),
  checkUserMfa: (loginId: string) => post<{ mfa_required: boolean }>("/users/mfa", { login_id: loginId }),
  updateUserPassword: (userId: string, currentPassword: string, newPassword: string) =>
    put(path`/users/${userId}/password`, { current_password: currentPassword, new_password: newPassword }),
  updateUserProfilePassword: (userId: string, newPassword: string) =>
    put(path`/users/${userId}/profile/password`, { user_id: userId, new_password: newPassword }),
  resetUserPassword: (token: string, newPassword: string) =>
    post("/users/password/reset", { token, new_password: newPassword }),
  sendPasswordResetEmail: (email: string) => post("/users/password/reset/send", { email }),
  verifyUserEmail: (token: string) => post("/users/email/verify", { token }),
  sendVerificationEmail: (email: string) => post("/users/email/verify/send", { email }),

  // The password is the one that belongs to the email login being left; no new password is sent.
  switchEmailToOAuth: (service: string, email: string, password: string, mfaCode = "") =>
    switchLogin({ current_service: "email", new_service: service, email, password, mfa_code: mfaCode }),
  // Here the password is the one to be set for the email login, so it goes out as new_password and
  // there is no password key.
  switchOAuthToEmail: (service: string, email: string, newPassword: string) =>
    switchLogin({ current_service: service, new_service: "email", email, new_password: newPassword }),
  // The field password holds the secret of the login being left and new_password that of the login
  // being entered. In this direction new_password is therefore the LDAP password, paired with
  // ldap_id.
  switchEmailToLdap: (
    email: string,
    emailPassword: string,
    ldapId: string,
    ldapPassword: string,
    mfaCode = "",
  ) =>
    switchLogin({
      current_service: "email",
      new_service: "ldap",
      email,
      password: emailPassword,
      ldap_id: ldapId,
      new_password: ldapPassword,
      mfa_code: mfaCode,
    }),
  // The mirror image of the call above: the LDAP password fills password and the email password
  // fills new_password. The LDAP password is also the first argument here, ahead of the email.
  switchLdapToEmail: (ldapPassword: string, email: string, emailPassword: string, mfaCode = "") =>
    switchLogin({
      current_service: "ldap",
      new_service: "email",
      email,
      password: ldapPassword,
      new_password: emailPassword,
      mfa_code: mfaCode,
    }),

  // The values of the body are strings, so the flag is sent as the text "true". When ldapOnly is
  // false, spreading false adds nothing and the key ldap_only is missing altogether.
  login: (loginId: string, password: string, mfaToken = "", deviceId = "", ldapOnly = false) =>
    signIn({
      device_id: deviceId,
      login_id: loginId,
      password,
      token: mfaToken,
      ...(ldapOnly && { ldap_only: "true" }),
    }),
  // Sends id where login sends login_id, and has no LDAP choice. The multi-factor code travels as
  // token in both.
  loginById: (id: string, password: string, mfaToken = "", deviceId = "") =>
    signIn({ device_id: deviceId, id, password, token: mfaToken }),
  /** Ends the client's session at once. The request goes on without it. */
  logout: async () => {
    // The request is started here but awaited only at the end, so the local session does not wait
    // for the server. Its signal comes from a controller that no one else holds, which means
    // nothing can abort the request through it.
    const exchanged = exchange("post", "/users/logout", undefined, new AbortController().signal);
    // Cleared before the await, so a request that is rejected later still leaves the client signed
    // out.
    restClient.setToken("");
    // The version belongs to the server of the ended session. Until it is learned again, the check
    // in getProfilesInChannel works with an empty string.
    restClient.serverVersion = "";
    // Waits for the answer and returns the response object itself instead of parsed data. A failed
    // request rejects at this point.
    const { response } = await exchanged;
    return response;
  },
  attachDevice: (deviceId: string) => put("/users/sessions/device", { device_id: deviceId }),

  getMe: () => get<UserRecord>("/users/me"),
  getUser: (userId: string) => get<UserRecord>(path`/users/${userId}`),
  getUserByUsername: (username: string) => get<UserRecord>(path`/users/username/${username}`),
  getUserByEmail: (email: string) => get<UserRecord>(path`/users/email/${email}`),
  // The options come last in the spread, so a page or per_page among them wins over the positional
  // arguments.
  getProfiles: (page = 0, perPage = PER_PAGE_DEFAULT, options: Query = {}) =>
    get<UserRecord[]>("/users", { page, per_page: perPage, ...options }),
  // The options become part of the address, because the ids already take the second argument of
  // askAbout.
  getProfilesByIds: (userIds: string[], options: Query = {}) =>
    askAbout<UserRecord>(`/users/ids${buildQueryString(options)}`, userIds),
  getProfilesByUsernames: (usernames: string[]) => askAbout<UserRecord>("/users/usernames", usernames),
  getProfilesInTeam: (teamId: string, page = 0, perPage = PER_PAGE_DEFAULT, sort = "") =>
    get<UserRecord[]>("/users", { in_team: teamId, page, per_page: perPage, sort }),
  getProfilesNotInTeam: (teamId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<UserRecord[]>("/users", { not_in_team: teamId, page, per_page: perPage }),
  getProfilesWithoutTeam: (page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<UserRecord[]>("/users", { without_team: 1, page, per_page: perPage }),
  // The sort order is sent only if the stored server version passes the check for 4.7; otherwise
  // it is undefined. getProfilesInTeam sends its sort without such a check.
  getProfilesInChannel: (channelId: string, page = 0, perPage = PER_PAGE_DEFAULT, sort = "") =>
    get<UserRecord[]>("/users", {
      in_channel: channelId,
      page,
      per_page: perPage,
      sort: isMinimumServerVersion(restClient.serverVersion, 4, 7) ? sort : undefined,
    }),
  // The answer is an object of user lists, one list per key, and not a single flat list.
  getProfilesInGroupChannels: (channelIds: string[]) =>
    post<Record<string, UserRecord[]>>("/users/group_channels", channelIds),
  // Combines two conditions in one query: members of the team who are not in the channel. The
  // compulsory groupConstrained comes before the paging arguments, which can be left out.
  getProfilesNotInChannel: (
    teamId: string,
    channelId: string,
    groupConstrained: boolean,
    page = 0,
    perPage = PER_PAGE_DEFAULT,
  ) =>
    get<UserRecord[]>("/users", {
      in_team: teamId,
      not_in_channel: channelId,
      page,
      per_page: perPage,
      group_constrained: ifSet(groupConstrained),
    }),
  // The default applies when the whole last argument is missing. A caller who passes an object
  // must give limit, as the type requires it.
  autocompleteUsers: (
    name: string,
    teamId: string,
    channelId: string,
    { limit }: { limit: number } = { limit: General.AUTOCOMPLETE_LIMIT_DEFAULT },
  ) => get<UserAutocomplete>("/users/autocomplete", { in_team: teamId, in_channel: channelId, name, limit }),
  // A key term among the options would override the first argument, since the options are spread
  // after it.
  searchUsers: (term: string, options: Record<string, unknown> = {}) =>
    post<UserRecord[]>("/users/search", { term, ...options }),
  getTotalUsersStats: () => get<Record<string, unknown>>("/users/stats"),

  getStatusesByIds: (userIds: string[]) => askAbout<StatusRecord>("/users/status/ids", userIds),
  getStatus: (userId: string) => get<StatusRecord>(path`/users/${userId}/status`),
  // Takes the user from the status itself, so user_id must be the person whose status is to
  // change.
  updateStatus: (status: StatusRecord) => put(path`/users/${status.user_id}/status`, status),

  getSessions: (userId: string) => get<SessionRecord[]>(path`/users/${userId}/sessions`),
  // Ends one session, named in the body. The two calls below widen the reach: first to all
  // sessions of one user, then to those of all users.
  revokeSession: (userId: string, sessionId: string) =>
    post(path`/users/${userId}/sessions/revoke`, { session_id: sessionId }),
  revokeAllSessionsForUser: (userId: string) => post(path`/users/${userId}/sessions/revoke/all`),
  revokeSessionsForAllUsers: () => post("/users/sessions/revoke/all"),
  getUserAudits: (userId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<AuditRecord[]>(path`/users/${userId}/audits`, { page, per_page: perPage }),

  createUserAccessToken: (userId: string, description: string) =>
    post<UserAccessTokenRecord>(path`/users/${userId}/tokens`, { description }),
  getUserAccessToken: (tokenId: string) => get<UserAccessTokenRecord>(path`/users/tokens/${tokenId}`),
  getUserAccessTokensForUser: (userId: string, page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<UserAccessTokenRecord[]>(path`/users/${userId}/tokens`, { page, per_page: perPage }),
  getUserAccessTokens: (page = 0, perPage = PER_PAGE_DEFAULT) =>
    get<UserAccessTokenRecord[]>("/users/tokens", { page, per_page: perPage }),
  // This and the next two calls send the id of the token in the body, not the token's own text,
  // and differ only in their route.
  revokeUserAccessToken: (tokenId: string) => post("/users/tokens/revoke", { token_id: tokenId }),
  disableUserAccessToken: (tokenId: string) => post("/users/tokens/disable", { token_id: tokenId }),
  enableUserAccessToken: (tokenId: string) => post("/users/tokens/enable", { token_id: tokenId }),

  getAuthorizedOAuthApps: (userId: string) =>
    get<OAuthAppRecord[]>(path`/users/${userId}/oauth/apps/authorized`),
  // All five arguments are strings and responseType comes before clientId, so their order needs
  // care at the call. They are renamed to snake_case for the body.
  authorizeOAuthApp: (
    responseType: string,
    clientId: string,
    redirectUri: string,
    state: string,
    scope: string,
  ) =>
    postToServer("/oauth/authorize", {
      client_id: clientId,
      response_type: responseType,
      redirect_uri: redirectUri,
      state,
      scope,
    }),
  deauthorizeOAuthApp: (clientId: string) => postToServer("/oauth/deauthorize", { client_id: clientId }),

  getTermsOfService: () => get<TermsOfServiceRecord>("/terms_of_service"),
  createTermsOfService: (text: string) => post<TermsOfServiceRecord>("/terms_of_service", { text }),
  updateMyTermsOfServiceStatus: (termsOfServiceId: string, accepted: boolean) =>
    post("/users/me/terms_of_service", { termsOfServiceId, accepted }),

  // There is no picture to send: the default is restored by removing the user's own image from its
  // route.
  setDefaultProfileImage: (userId: string) => remove(path`/users/${userId}/image`),
};
