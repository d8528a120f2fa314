import type { AsyncOperation } from "@/actions/conventions";
import { askOnce, join } from "@/actions/people/ask_once";
import { loadPresence } from "@/actions/people/presence";
import { getProfilesByIds, getProfilesByUsernames } from "@/actions/people/users";
import { General } from "@/model/constants/general";
import type { UserRecord } from "@/model/types/users";
import { getUsers } from "@/selectors/common";
import { getUserByUsername } from "@/selectors/users";
import type { Operation } from "@/state/types/actions";

const loadByIds = askOnce(getProfilesByIds);
const loadByUsernames = askOnce(getProfilesByUsernames);

interface People {
  ids?: readonly string[];
  usernames?: readonly string[];
}

/** Loads what is not yet known of these people, and resolves to those who were strangers. */
export function loadMissingPeople({ ids = [], usernames = [] }: People): AsyncOperation<UserRecord[]> {
  return async (dispatch, getState) => {
    const state = getState();
    const { currentUserId, profiles, statuses } = state.entities.users;
    const [byId, byUsername] = await Promise.all([
      dispatch(loadByIds(ids.filter((id) => !profiles[id] && id !== currentUserId))),
      dispatch(loadByUsernames(usernames.filter((name) => !getUserByUsername(state, name)))),
      dispatch(loadPresence(ids.filter((id) => !statuses[id]))),
    ]);
    return join([byId, byUsername]);
  };
}

/** Besides, asks anew for the presence of those who were away: they may have come back. */
export const meetPeople =
  (ids: string[]): Operation<Promise<unknown>> =>
  (dispatch, getState) => {
    const { statuses } = getState().entities.users;
    const absent = ids.filter((id) => statuses[id] !== General.ONLINE);
    return Promise.all([dispatch(loadMissingPeople({ ids })), dispatch(loadPresence(absent))]);
  };

/** Of those who are known already, presence is not asked for either. */
export const getMissingProfilesByIds =
  (userIds: string[]): AsyncOperation<UserRecord[]> =>
  (dispatch, getState) =>
    dispatch(loadMissingPeople({ ids: userIds.filter((id) => !getUsers(getState())[id]) }));

export const getMissingProfilesByUsernames = (usernames: string[]) => loadMissingPeople({ usernames });
