/*
 * Loads the definitions of roles once the server's version is known. Until then the names gather
 * in the state as pending, and a single timer asks again every VERSION_WAIT_MS. The first call
 * that finds a version takes the pending names together with its own, empties the pending list and
 * requests what is missing.
 */
import { type AsyncOperation, bindClientFunc } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import type { RoleRecord } from "@/model/types/roles";
import { getServerVersion, hasNewPermissions } from "@/selectors/general";
import { RoleTypes } from "@/state/action_types/roles";
import type { Dispatch } from "@/state/types/actions";

const VERSION_WAIT_MS = 500;

export const getRolesByNames = bindClientFunc(Vadivi4.getRolesByNames, {
  family: "ROLES_BY_NAMES",
  received: RoleTypes.RECEIVED_ROLES,
});

export function setPendingRoles(roles: string[]): AsyncOperation<string[]> {
  return async (dispatch) => {
    dispatch({ type: RoleTypes.SET_PENDING_ROLES, data: roles });
    return { data: roles };
  };
}

let isWaitingForVersion = false;

function askAgainLater(dispatch: Dispatch): void {
  if (isWaitingForVersion) {
    return;
  }
  isWaitingForVersion = true;
  setTimeout(() => {
    // Cleared before the dispatch, because loadRolesIfNeeded may come straight back here while the
    // version is still unknown; with the flag still set, no new timer would start and the waiting
    // would end.
    isWaitingForVersion = false;
    dispatch(loadRolesIfNeeded([]));
  }, VERSION_WAIT_MS);
}

/**
 * Loads the definitions that the state lacks. The server's version says whether it has any, so the names wait
 * until that is known.
 */
export function loadRolesIfNeeded(
  names: Iterable<string>,
): AsyncOperation<RoleRecord[] | Record<string, RoleRecord>> {
  return async (dispatch, getState) => {
    const state = getState();
    const { roles, pending } = state.entities.roles;
    // Pending names come first and doubles fall away: pending team_user with a call for team_admin
    // and team_user gives team_user, team_admin.
    const wanted = [...new Set([...pending, ...names])];
    if (!getServerVersion(state)) {
      dispatch(setPendingRoles(wanted));
      askAgainLater(dispatch);
      return { data: [] };
    }
    if ([...pending].length > 0) {
      dispatch(setPendingRoles([]));
    }
    if (!hasNewPermissions(state)) {
      return { data: [] };
    }
    // Blank names do turn up, as splitting an empty role text gives one empty name. The check for
    // own keys keeps a name such as "constructor" from passing as already loaded.
    const missing = wanted.filter((name) => name.trim() !== "" && !Object.hasOwn(roles, name));
    return missing.length > 0 ? dispatch(getRolesByNames(missing)) : { data: roles };
  };
}

/** Takes people or their memberships as the server has sent them. */
export const loadRolesOf = (holders: readonly { roles?: string }[]) =>
  loadRolesIfNeeded(holders.flatMap(({ roles }) => roles?.split(" ") ?? []));
