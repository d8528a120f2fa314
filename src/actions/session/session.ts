import { type AsyncOperation, callServer } from "@/actions/conventions";
import { autoUpdateTimezone, getSessions } from "@/actions/people/account";
import { getMyContactSettings, getMyContactsWithSort } from "@/actions/people/contacts";
import { getMe } from "@/actions/people/users";
import { getAllCustomEmojis } from "@/actions/posts/emojis";
import { getMyPreferences } from "@/actions/session/preferences";
import { loadRolesOf } from "@/actions/session/roles";
import { getClientConfig, loadRetentionPolicy } from "@/actions/session/server";
import { getMyTeamAppList } from "@/actions/teams/app_permissions";
import { getMyTeamMembers, getMyTeams, getMyTeamUnreads } from "@/actions/teams/teams";
import { endOnServer, removeAppCredentials, setAppCredentials } from "@/client/credentials";
import { setCSRFFromCookie } from "@/client/csrf";
import { Vadivi4 } from "@/client/vadivi4";
import type { MessageFormatter } from "@/i18n/formatter";
import { isMinimumServerVersion } from "@/model/server_version";
import { getDeviceTimezone } from "@/model/time/time_zone";
import type { TeamMemberRecord } from "@/model/types/teams";
import type { UserRecord } from "@/model/types/users";
import { clearCookies } from "@/platform/network/cookies";
import { scheduleNotification } from "@/platform/notifications/local_notifications";
import { getCurrentUserId } from "@/selectors/common";
import { getContactSettings } from "@/selectors/contacts";
import { getConfig, getServerVersion, isTimezoneEnabled } from "@/selectors/general";
import { GeneralTypes } from "@/state/action_types/general";
import { TeamTypes } from "@/state/action_types/teams";
import { UserTypes } from "@/state/action_types/users";
import { ViewActionTypes } from "@/state/action_types/views";
import { batchActions } from "@/state/batch_actions";
import type { ActionRecord, BatchRecord, Dispatch, GetState, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/** Out of the way of the first channel. */
const SESSION_LOOKUP_DELAY_MS = 10_000;

const getDeviceToken = (state: StoreState) => state.entities.general.deviceToken;

/** Old servers do not send the emoji along with the posts. */
function needsAllCustomEmojis(serverVersion: string, state: StoreState): boolean {
  return !isMinimumServerVersion(serverVersion, 4, 7) && getConfig(state).EnableCustomEmoji === "true";
}

/** Only some teams have an address book. */
async function loadContacts(dispatch: Dispatch, getState: GetState): Promise<void> {
  const teams = Object.values(getState().entities.apps.teams);
  if (!teams.some((team) => team.contacts)) {
    return;
  }
  await dispatch(getMyContactSettings());
  const settings = getContactSettings(getState());
  const grouping = settings?.group_by_organization ? "1" : "0";
  await dispatch(getMyContactsWithSort(grouping, settings?.sort_by === "last_name" ? "ln" : "fn"));
}

async function loadMyMemberships(): Promise<TeamMemberRecord[]> {
  const [members, unreads] = await Promise.all([Vadivi4.getMyTeamMembers(), Vadivi4.getMyTeamUnreads()]);
  const counts = new Map(unreads.map((unread) => [unread.team_id, unread]));
  return members.map((member) => ({ ...member, ...counts.get(member.team_id) }));
}

/** Everything that the app needs before it can show a team. */
async function loadAfterLogin(
  user: UserRecord,
  dispatch: Dispatch,
  getState: GetState,
): Promise<TeamMemberRecord[]> {
  const members = await loadMyMemberships();
  // Only now nothing can fail any more, and leave what is the user's to whoever signs in instead.
  dispatch({ type: UserTypes.RECEIVED_ME, data: user });
  Vadivi4.setUserId(user.id);
  const loads = [getMyPreferences(), getMyTeams(), getClientConfig(), getMyTeamAppList()].map((load) =>
    dispatch<Promise<unknown>>(load),
  );
  if (needsAllCustomEmojis(Vadivi4.getServerVersion(), getState())) {
    dispatch(getAllCustomEmojis());
  }
  await Promise.all(loads);
  await loadContacts(dispatch, getState);
  return members;
}

/** The request counts as running until everything is loaded. */
export function signIn(send: (deviceToken: string) => Promise<UserRecord>): AsyncOperation {
  return async (dispatch, getState) => {
    const session = Vadivi4.sessionSignal;
    const { data, error } = await dispatch(
      callServer({
        call: async () => {
          const user = await send(getDeviceToken(getState()));
          return { user, members: await loadAfterLogin(user, dispatch, getState) };
        },
        family: "LOGIN",
        records: ({ members }) => [
          { type: TeamTypes.RECEIVED_MY_TEAM_MEMBERS, data: members },
          // It was kept only in case the server asked for a second factor.
          { type: ViewActionTypes.PASSWORD_CHANGED, password: "" },
        ],
        keepsSession: true,
      }),
    );
    if (error) {
      // Someone chose another server meanwhile. Its login screen must not wait for this one.
      if (session.aborted) {
        dispatch({ type: UserTypes.LOGIN_FAILURE });
      }
      return { error };
    }
    const { user, members } = data;
    // Somebody without a team needs their own to be allowed to join one.
    dispatch(loadRolesOf([user, ...members]));
    return { data: true };
  };
}

export const login = (loginId: string, password: string, mfaToken = "", ldapOnly = false) =>
  signIn((deviceToken) => Vadivi4.login(loginId, password, mfaToken, deviceToken, ldapOnly));

/** Loads what a login loads, for a session that is there already. */
export function loadMe(): AsyncOperation {
  return async (dispatch, getState) => {
    const state = getState();
    const deviceToken = getDeviceToken(state);
    if (deviceToken) {
      Vadivi4.attachDevice(deviceToken).catch(() => undefined);
    }
    const loads = [
      getMe(),
      getMyPreferences(),
      getMyTeams(),
      getMyTeamMembers(),
      getMyTeamUnreads(),
      getClientConfig(),
      getMyTeamAppList(),
    ].map((load) => dispatch<Promise<unknown>>(load));
    if (needsAllCustomEmojis(Vadivi4.getServerVersion() || getServerVersion(state), state)) {
      dispatch(getAllCustomEmojis());
    }
    await Promise.all(loads);
    const userId = getCurrentUserId(getState());
    if (userId) {
      Vadivi4.setUserId(userId);
    }
    await loadContacts(dispatch, getState);
    return { data: true };
  };
}

/** Takes over a session that was opened outside the app's own login. */
export function setStoreFromLocalData({ token, url }: { token: string; url: string }): AsyncOperation {
  return async (dispatch) => {
    Vadivi4.setUrl(url);
    Vadivi4.setToken(token);
    const { error } = await dispatch(getMe());
    if (error) {
      // Whose session it is nobody knows, so nobody is signed in.
      Vadivi4.setToken("");
      await clearCookies();
      return { error };
    }
    return dispatch(loadMe());
  };
}

/** Ends a session that the browser has but keeps from the app. Resolves to whether there is one. */
export function endHiddenSession(): Operation<Promise<boolean>> {
  return async () => {
    const user = await Vadivi4.getMe().catch(() => undefined);
    if (!user) {
      return false;
    }
    await setCSRFFromCookie(Vadivi4.getUrl());
    await Vadivi4.logout().catch(() => undefined);
    return true;
  };
}

/** Signs the user out on all open pages at once, and deletes what they have written. Nobody waits for the server. */
export function logout(): AsyncOperation {
  return async (dispatch) => {
    void removeAppCredentials();
    dispatch({ type: UserTypes.LOGOUT_REQUEST });
    dispatch({ type: UserTypes.LOGOUT_SUCCESS });
    return { data: true };
  };
}

/** Whoever goes back before everything is loaded doesn't want to be signed in. */
export function abandonLogin(): Operation {
  return (dispatch) => {
    Vadivi4.abortRequests();
    if (Vadivi4.getToken()) {
      void endOnServer(Vadivi4.getUrl(), Vadivi4.getToken());
      Vadivi4.endSession();
      dispatch({ type: UserTypes.LOGOUT_SUCCESS });
    }
  };
}

export function handleLoginIdChanged(loginId: string): ActionRecord {
  return { type: ViewActionTypes.LOGIN_ID_CHANGED, loginId };
}

export function handlePasswordChanged(password: string): ActionRecord {
  return { type: ViewActionTypes.PASSWORD_CHANGED, password };
}

/** What is known of one server doesn't hold for the next. */
export function handleServerUrlChanged(serverUrl: string): BatchRecord {
  return batchActions([
    { type: GeneralTypes.CLIENT_CONFIG_RESET },
    { type: ViewActionTypes.SERVER_URL_CHANGED, serverUrl },
  ]);
}

/** Keeps the new session for the next start and does what can wait until after the login. */
export function handleSuccessfulLogin(): Operation<Promise<true>> {
  return async (dispatch, getState) => {
    const state = getState();
    const token = Vadivi4.getToken();
    const url = Vadivi4.getUrl();
    await setCSRFFromCookie(url);
    // Drawing the channel would hold this up, and a reload meanwhile would ask to sign in again.
    await setAppCredentials(getDeviceToken(state), getCurrentUserId(state), token, url);
    if (isTimezoneEnabled(state)) {
      dispatch(autoUpdateTimezone(getDeviceTimezone()));
    }
    dispatch({ type: GeneralTypes.RECEIVED_APP_CREDENTIALS, data: { url } });
    dispatch(loadRetentionPolicy(getConfig(state)));
    return true;
  };
}

/** Once the session expires no message reaches this device: a notification says so. */
export function scheduleExpiredNotification({
  formatMessage,
}: Pick<MessageFormatter, "formatMessage">): Operation {
  return (dispatch, getState) => {
    const userId = getCurrentUserId(getState());
    const deviceToken = getDeviceToken(getState());
    const session = Vadivi4.sessionSignal;
    const message = formatMessage({
      id: "mobile.session_expired",
      defaultMessage: "Session Expired: Please log in to continue receiving notifications.",
    });
    // Sessions without a device all have the same empty token.
    if (!deviceToken) {
      return;
    }
    setTimeout(async () => {
      if (session.aborted) {
        return;
      }
      const { data = [] } = await dispatch(getSessions(userId));
      const fireDate = data.find(({ device_id }) => device_id === deviceToken)?.expires_at;
      if (!fireDate) {
        return;
      }
      await scheduleNotification({ message, userInfo: { localNotification: true }, fireDate }).catch(
        () => undefined,
      );
    }, SESSION_LOOKUP_DELAY_MS);
  };
}
