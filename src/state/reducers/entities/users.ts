/*
 * Keeps user records, the current user's id, statuses, sessions, access tokens and a number of
 * account lists. User records take the longest path: they are made whole and named, then merged
 * with the held record, so that a late answer cannot undo a newer one. The sets that say who is in
 * which team or channel come from another module and are only combined here. The account lists at
 * the end are simply replaced by what arrives.
 */
import { combineReducers } from "redux";
import type { Profiles, UserRecord, UsersState } from "@/model/types/users";
import { ChatAccessRuleTypes } from "@/state/action_types/chat_access_rules";
import { UserTypes } from "@/state/action_types/users";
import { createLastingReducer, createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { readNotifyProps } from "@/state/reducers/entities/users/notify_props";
import {
  profilesInChannel,
  profilesInTeam,
  profilesNotInChannel,
  profilesNotInTeam,
  profilesWithoutTeam,
} from "@/state/reducers/entities/users/user_sets";
import { withUserNames } from "@/state/reducers/names";
import {
  keepEqual,
  keepNewer,
  updateEntry,
  withEntries,
  withEntry,
  withFields,
  withItems,
  withoutKey,
} from "@/state/reducers/records";
import { makeWhole } from "@/state/reducers/whole_records";

type Statuses = UsersState["statuses"];
type Tokens = UsersState["myUserAccessTokens"];

const NO_SESSIONS: UsersState["mySessions"] = [];

/**
 * Typed by the id alone, so that users and access tokens can share it.
 */
const getId = ({ id }: { id: string }) => id;

const currentUserId = createReducer("", {
  [UserTypes.RECEIVED_ME]: (_state, { data }) => data.id,
});

/** Which terms the user accepted is recorded here first; the server's copy may still lack it. */
function keepAcceptedTerms(held: UserRecord, received: UserRecord): UserRecord {
  // If neither field is held there is nothing to protect, and the received record is returned as
  // it is. Otherwise both are copied together, so an id is never paired with the time of another
  // acceptance.
  const { terms_of_service_id, terms_of_service_create_at } = held;
  return terms_of_service_id === undefined && terms_of_service_create_at === undefined
    ? received
    : { ...received, terms_of_service_id, terms_of_service_create_at };
}

const readUser = (user: UserRecord) => withUserNames(makeWhole("user", user));

/**
 * The newer record is chosen first and the accepted terms are laid over it afterwards. The other
 * way round, a newer copy from the server could replace the terms just recorded.
 */
const receiveProfile = (state: Profiles, { data }: { data: UserRecord }) =>
  withItems(state, [readUser(data)], getId, (held, received) =>
    keepAcceptedTerms(held, keepNewer(held, received)),
  );
/**
 * Each user in the list is compared with the held one separately, so a list can renew some users
 * and leave others as they are.
 */
const receiveProfiles = (state: Profiles, { data }: { data: UserRecord[] }) =>
  withItems(state, data.map(readUser), getId, keepNewer);

const profiles = createReducer<Profiles>(NOTHING, {
  [UserTypes.RECEIVED_ME]: receiveProfile,
  [UserTypes.RECEIVED_PROFILE]: receiveProfile,
  [UserTypes.RECEIVED_PROFILES_LIST]: receiveProfiles,
  [ChatAccessRuleTypes.GET_CHAT_ACCESS_RULES_MEMBERS_RECEIVED]: receiveProfiles,
  // Only the values are used; the users are filed again by their own ids.
  [UserTypes.RECEIVED_PROFILES]: (state, { data }) => receiveProfiles(state, { data: Object.values(data) }),
  // The user id is split off and serves as the key, so that only the terms are merged into the
  // record.
  [UserTypes.RECEIVED_TERMS_OF_SERVICE_STATUS]: (state, { data: { user_id, ...terms } }) =>
    updateEntry(state, user_id, (user) => ({ ...user, ...terms })),
  // The notification choices are spread one level deeper than the user; replacing notify_props
  // outright would lose fields such as mention_keys, which the account setting does not cover.
  [UserTypes.RECEIVED_ACCOUNT_SETTING_UPDATE]: (state, { userId, data }) =>
    updateEntry(state, userId, (user) => ({
      ...user,
      notify_props: { ...user.notify_props, ...readNotifyProps(data) },
    })),
});

const statuses = createReducer<Statuses>(NOTHING, {
  [UserTypes.RECEIVED_STATUS]: (state, { data }) => withEntry(state, data.user_id, data.status),
  // Each status is turned into a pair of user id and status, so the whole list is entered in one
  // step.
  [UserTypes.RECEIVED_STATUSES]: (state, { data }) =>
    withEntries(
      state,
      data.map(({ user_id, status }) => [user_id, status]),
    ),
});

const mySessions = createReducer(NO_SESSIONS, {
  [UserTypes.RECEIVED_SESSIONS]: (state, { data }) => keepEqual(state, data),
  // Removes by position instead of by id, so with a, b, a one revocation of a leaves b, a. An id
  // that is not found returns the same array.
  [UserTypes.RECEIVED_REVOKED_SESSION]: (state, { sessionId }) => {
    const revoked = state.findIndex((session) => session.id === sessionId);
    return revoked === -1 ? state : state.filter((_session, index) => index !== revoked);
  },
  // Revoking the sessions of some other user does not concern this list, which holds the current
  // user's own.
  [UserTypes.REVOKE_ALL_USER_SESSIONS_SUCCESS]: (state, { data }) =>
    data.isCurrentUser ? NO_SESSIONS : state,
  [UserTypes.REVOKE_SESSIONS_FOR_ALL_USERS_SUCCESS]: () => NO_SESSIONS,
});

const myAudits = createReducer<UsersState["myAudits"]>([], {
  [UserTypes.RECEIVED_AUDITS]: (state, { data }) => keepEqual(state, data),
});

/**
 * Copies the token with the new mark. Enabling and disabling differ only in the value they pass.
 */
function activate(state: Tokens, tokenId: string, isActive: boolean): Tokens {
  return updateEntry(state, tokenId, (token) => ({ ...token, is_active: isActive }));
}

const myUserAccessTokens = createReducer<Tokens>(NOTHING, {
  [UserTypes.RECEIVED_MY_USER_ACCESS_TOKEN]: (state, { data }) => withItems(state, [data], getId),
  [UserTypes.RECEIVED_MY_USER_ACCESS_TOKENS]: (state, { data }) => withItems(state, data, getId),
  // The payload of this action and of the two below is the token's id itself, not a record.
  [UserTypes.REVOKED_USER_ACCESS_TOKEN]: (state, { data }) => withoutKey(state, data),
  [UserTypes.ENABLED_USER_ACCESS_TOKEN]: (state, { data }) => activate(state, data, true),
  [UserTypes.DISABLED_USER_ACCESS_TOKEN]: (state, { data }) => activate(state, data, false),
  [UserTypes.CLEAR_MY_USER_ACCESS_TOKENS]: () => NOTHING,
});

const stats = createLastingReducer<UsersState["stats"]>(NOTHING, {
  [UserTypes.RECEIVED_USER_STATS]: (state, { data }) => withFields(state, data),
});

/**
 * This history and the three lists after it are replaced whole, with no merging or comparison with
 * what was held.
 */
const callHistory = createReducer<UsersState["callHistory"]>([], {
  [UserTypes.RECEIVED_USER_CALL_HISTORY]: (_state, { data }) => data,
});

const callRecording = createReducer<UsersState["callRecording"]>([], {
  [UserTypes.RECEIVED_USER_CALL_RECORDING]: (_state, { data }) => data,
});

const voiceMail = createReducer<UsersState["voiceMail"]>([], {
  [UserTypes.RECEIVED_USER_VOICE_MAIL]: (_state, { data }) => data,
});

const accountSetting = createReducer<UsersState["accountSetting"]>([], {
  [UserTypes.RECEIVED_ACCOUNT_SETTING]: (_state, { data }) => data,
});

export const usersReducer = combineReducers({
  currentUserId,
  profiles,
  profilesInTeam,
  profilesNotInTeam,
  profilesWithoutTeam,
  profilesInChannel,
  profilesNotInChannel,
  statuses,
  mySessions,
  myAudits,
  myUserAccessTokens,
  stats,
  callHistory,
  callRecording,
  voiceMail,
  accountSetting,
});
