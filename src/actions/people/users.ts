/*
 * Loads people from the server and turns each answer into store actions. Most loaders share a few
 * builders: one keeps only profiles, another also records the team or channel to which the people
 * belong. Profile lists pass through one filter that drops the signed-in user, while the lists of
 * places may keep that user's id. The user's own record comes in by a separate load, which then
 * fetches the roles it names.
 */
import { type AsyncOperation, bindClientFunc, callServer } from "@/actions/conventions";
import { loadRolesOf } from "@/actions/session/roles";
import type { Query } from "@/client/request";
import { Vadivi4 } from "@/client/vadivi4";
import { General } from "@/model/constants/general";
import { isMinimumServerVersion } from "@/model/server_version";
import type { StatusRecord, UserRecord } from "@/model/types/users";
import { getCurrentUserId, getUsers } from "@/selectors/common";
import { getServerVersion } from "@/selectors/general";
import { UserTypes } from "@/state/action_types/users";
import type { ActionRecord, GetState, Operation } from "@/state/types/actions";

const { PROFILE_CHUNK_SIZE, AUTOCOMPLETE_LIMIT_DEFAULT } = General;

/** Lists show of everybody what others may see. The user's own record holds more and must stay. */
function withoutMe(users: UserRecord[], getState: GetState): UserRecord[] {
  // Read when the answer is handled, not when the request is made, so the filter goes by whoever
  // is signed in at that moment.
  const userId = getCurrentUserId(getState());
  return users.filter(({ id }) => id !== userId);
}

export const receivedProfiles = (users: UserRecord[], getState: GetState): ActionRecord => ({
  type: UserTypes.RECEIVED_PROFILES_LIST,
  data: withoutMe(users, getState),
});

/** Resolves to the others among the people asked for. */
const loadOthers = (load: () => Promise<UserRecord[]>) =>
  callServer({
    // The filter sits in the call itself, so the caller's result lacks the user as well, not just
    // the store. Asking for nobody but oneself resolves to an empty list.
    call: async (_dispatch, getState) => withoutMe(await load(), getState),
    records: (users) => [{ type: UserTypes.RECEIVED_PROFILES_LIST, data: users }],
  });

export const getProfiles = (page = 0, perPage: number = PROFILE_CHUNK_SIZE, options: Query = {}) =>
  loadOthers(() => Vadivi4.getProfiles(page, perPage, options));

export const getProfilesByIds = (userIds: string[], options?: Query) =>
  loadOthers(() => Vadivi4.getProfilesByIds(userIds, options));

export const getProfilesByUsernames = (usernames: string[]) =>
  loadOthers(() => Vadivi4.getProfilesByUsernames(usernames));

/** Loads people and where they belong, or do not. */
export const loadPlaced = (load: () => Promise<UserRecord[]>, place: (users: UserRecord[]) => ActionRecord) =>
  callServer({
    call: load,
    // The place gets the full list, the user included, since membership is true of the user too.
    // Only the profile records are filtered. Passing the filtered list to both would leave the
    // user out of their own team or channel.
    records: (users, getState) => [place(users), receivedProfiles(users, getState)],
  });

export const getProfilesInTeam = (
  teamId: string,
  page?: number,
  perPage: number = PROFILE_CHUNK_SIZE,
  sort = "",
) =>
  loadPlaced(
    () => Vadivi4.getProfilesInTeam(teamId, page, perPage, sort),
    (data) => ({ type: UserTypes.RECEIVED_PROFILES_LIST_IN_TEAM, id: teamId, data }),
  );

export const getProfilesInChannel = (
  channelId: string,
  page?: number,
  perPage: number = PROFILE_CHUNK_SIZE,
  sort = "",
) =>
  loadPlaced(
    () => Vadivi4.getProfilesInChannel(channelId, page, perPage, sort),
    (data) => ({ type: UserTypes.RECEIVED_PROFILES_LIST_IN_CHANNEL, id: channelId, data }),
  );

/** People whom a group would keep out are listed, too, whatever the caller says. */
export const getProfilesNotInChannel = (
  teamId: string,
  channelId: string,
  _groupConstrained: boolean,
  page?: number,
  perPage: number = PROFILE_CHUNK_SIZE,
) =>
  loadPlaced(
    () => Vadivi4.getProfilesNotInChannel(teamId, channelId, false, page, perPage),
    (data) => ({ type: UserTypes.RECEIVED_PROFILES_LIST_NOT_IN_CHANNEL, id: channelId, data }),
  );

const loadMyProfile = bindClientFunc(Vadivi4.getMe, { received: UserTypes.RECEIVED_ME });

export function getMe(): AsyncOperation<UserRecord> {
  return async (dispatch) => {
    const result = await dispatch(loadMyProfile());
    if (result.data) {
      // Roles are loaded only after a successful answer, and aren't waited for: the result goes
      // back while they may still be on their way.
      dispatch(loadRolesOf([result.data]));
    }
    return result;
  };
}

export const autocompleteUsers = (
  term: string,
  teamId = "",
  channelId = "",
  options: { limit: number } = { limit: AUTOCOMPLETE_LIMIT_DEFAULT },
) =>
  callServer({
    call: () => Vadivi4.autocompleteUsers(term, teamId, channelId, options),
    family: "AUTOCOMPLETE_USERS",
    // An answer without out_of_channel counts as one with nobody outside.
    records: ({ users, out_of_channel = [] }, getState) => {
      // People in and out of the channel are joined for the profiles and for the team, but the
      // channel lists below keep them apart and unfiltered, so the user's own place is recorded
      // there.
      const found = withoutMe([...users, ...out_of_channel], getState);
      const inChannel: ActionRecord[] = [
        { type: UserTypes.RECEIVED_PROFILES_LIST_IN_CHANNEL, id: channelId, data: users },
        { type: UserTypes.RECEIVED_PROFILES_LIST_NOT_IN_CHANNEL, id: channelId, data: out_of_channel },
      ];
      const inTeam: ActionRecord = {
        type: UserTypes.RECEIVED_PROFILES_LIST_IN_TEAM,
        id: teamId,
        data: found,
      };
      // An empty team or channel id means that the search wasn't limited to one. Its lists are
      // then skipped, as they would otherwise be filed under an empty id.
      return [
        { type: UserTypes.RECEIVED_PROFILES_LIST, data: found },
        ...(channelId ? inChannel : []),
        ...(teamId ? [inTeam] : []),
      ];
    },
  });

/** What a search was limited to is known of everybody whom it finds. */
const PLACE_BY_OPTION = {
  in_channel_id: UserTypes.RECEIVED_PROFILES_LIST_IN_CHANNEL,
  not_in_channel_id: UserTypes.RECEIVED_PROFILES_LIST_NOT_IN_CHANNEL,
  team_id: UserTypes.RECEIVED_PROFILES_LIST_IN_TEAM,
  not_in_team_id: UserTypes.RECEIVED_PROFILES_LIST_NOT_IN_TEAM,
} as const;

type PlaceOption = keyof typeof PLACE_BY_OPTION;
/**
 * Object.keys is typed as string[], so the cast restores the exact keys. It holds because the
 * table is a literal with just these four.
 */
const PLACE_OPTIONS = Object.keys(PLACE_BY_OPTION) as PlaceOption[];

/**
 * Besides the four places, any other option may be given. It goes to the server with the rest and
 * has no effect on the records.
 */
type SearchOptions = Partial<Record<PlaceOption, string>> & Record<string, unknown>;

export const searchProfiles = (term: string, options: SearchOptions = {}) =>
  callServer({
    call: () => Vadivi4.searchUsers(term, options),
    records: (users, getState) => [
      receivedProfiles(users, getState),
      ...PLACE_OPTIONS.flatMap((option): ActionRecord[] => {
        // Each place named in the options adds one action. With { team_id: "t1" }, everybody found
        // is listed in team t1 and no other list is touched. A missing or empty id adds nothing.
        const id = options[option];
        return id ? [{ type: PLACE_BY_OPTION[option], id, data: users }] : [];
      }),
    ],
  });

export const setStatus = (status: StatusRecord) =>
  callServer({
    call: async () => {
      await Vadivi4.updateStatus(status);
      // The status that was sent is what gets stored, and only once the update has succeeded. If
      // it throws, this line isn't reached.
      return status;
    },
    records: (data) => [{ type: UserTypes.RECEIVED_STATUS, data }],
  });

/** Only on this device, until the server tells otherwise. */
export function setCurrentUserStatusOffline(): Operation {
  return (dispatch, getState) => {
    const user_id = getCurrentUserId(getState());
    dispatch({ type: UserTypes.RECEIVED_STATUS, data: { user_id, status: General.OFFLINE } });
  };
}

/** Loads the people who have changed since then, by default among all who are held. */
export function checkForModifiedUsers(since: number, userIds?: string[]): AsyncOperation<UserRecord[]> {
  return async (dispatch, getState) => {
    const state = getState();
    // Older servers aren't asked, and the caller gets an empty list, which looks the same as
    // nobody having changed. As the request goes through the loader by ids, a change to the user's
    // own record isn't reported either.
    return isMinimumServerVersion(getServerVersion(state), 5, 14)
      ? dispatch(getProfilesByIds(userIds ?? Object.keys(getUsers(state)), { since }))
      : { data: [] };
  };
}
