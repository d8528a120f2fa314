import type { AsyncOperation } from "@/actions/conventions";
import { getProfilesByIds, getProfilesByUsernames, getStatusesByIds } from "@/actions/people/users";
import { General } from "@/model/constants/general";
import type { UserRecord } from "@/model/types/users";
import { getUsers } from "@/selectors/common";
import { getUserByUsername } from "@/selectors/users";
import type { ActionResult, Operation } from "@/state/types/actions";

const join = <Reply>(answers: Iterable<ActionResult<Reply[]>>): ActionResult<Reply[]> =>
  [...answers].find(({ error }) => error) ?? { data: [...answers].flatMap(({ data = [] }) => data) };

/** Nobody is asked about again while the answer is on its way; whoever wants to know waits for it, too. */
function askOnce<Reply>(ask: (names: string[]) => AsyncOperation<Reply[]>) {
  const underWay = new Map<string, Promise<ActionResult<Reply[]>>>();
  return (names: readonly string[]): AsyncOperation<Reply[]> =>
    async (dispatch, getState) => {
      // A question from before the line was cut may never be answered.
      const { lastConnectAt } = getState().websocket;
      const keyOf = (name: string) => `${lastConnectAt} ${name}`;
      const unasked = [...new Set(names)].filter((name) => !underWay.has(keyOf(name)));
      if (unasked.length > 0) {
        const answer = dispatch(ask(unasked));
        for (const key of unasked.map(keyOf)) {
          underWay.set(key, answer);
          void answer.then(() => underWay.delete(key));
        }
      }
      return join(await Promise.all(new Set(names.flatMap((name) => underWay.get(keyOf(name)) ?? []))));
    };
}

const loadByIds = askOnce(getProfilesByIds);
const loadByUsernames = askOnce(getProfilesByUsernames);
const loadPresence = askOnce(getStatusesByIds);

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
