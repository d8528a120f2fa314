import { createSelector } from "reselect";
import type { RoleRecord } from "@/model/types/roles";
import {
  getCurrentChannelId,
  getCurrentTeamId,
  getCurrentUser,
  getMyChannelMemberships,
  getTeamMemberships,
} from "@/selectors/common";
import type { StoreState } from "@/state/types/store";

type Names = ReadonlySet<string>;

interface TeamOptions {
  team: string;
}

interface ChannelOptions extends TeamOptions {
  channel: string;
}

interface PermissionOptions {
  permission: string;
}

/** The role definitions by name. They arrive after the sign-in; until then nobody may do anything. */
const getRoles = (state: StoreState) => state.entities.roles.roles;

/** `roles` names them with spaces between. */
function getPermissions(
  definitions: Readonly<Record<string, RoleRecord>>,
  roles = "",
  widerPermissions: Names = new Set(),
): Names {
  const own = roles.split(" ").flatMap((role) => definitions[role]?.permissions ?? []);
  return new Set([...widerPermissions, ...own]);
}

export const getMySystemPermissions = createSelector(
  [getRoles, (state: StoreState) => getCurrentUser(state)?.roles],
  (definitions, roles) => getPermissions(definitions, roles),
);

/** What a user may do in the whole system holds in each team, and what holds in a team in each of its channels. */
const getMyTeamPermissions = createSelector(
  [
    getRoles,
    (state: StoreState, { team }: TeamOptions) => getTeamMemberships(state)[team]?.roles,
    getMySystemPermissions,
  ],
  getPermissions,
);

const getMyChannelPermissions = createSelector(
  [
    getRoles,
    (state: StoreState, { channel }: ChannelOptions) => getMyChannelMemberships(state)[channel]?.roles,
    getMyTeamPermissions,
  ],
  getPermissions,
);

export function haveISystemPermission(state: StoreState, { permission }: PermissionOptions): boolean {
  return getMySystemPermissions(state).has(permission);
}

export function haveITeamPermission(state: StoreState, options: TeamOptions & PermissionOptions): boolean {
  return getMyTeamPermissions(state, options).has(options.permission);
}

export function haveIChannelPermission(
  state: StoreState,
  options: ChannelOptions & PermissionOptions,
): boolean {
  return getMyChannelPermissions(state, options).has(options.permission);
}

export const haveICurrentChannelPermission = (
  state: StoreState,
  { permission }: PermissionOptions,
): boolean =>
  haveIChannelPermission(state, {
    team: getCurrentTeamId(state),
    channel: getCurrentChannelId(state),
    permission,
  });
