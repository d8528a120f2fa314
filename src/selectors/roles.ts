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

export type Names = ReadonlySet<string>;
interface TeamOptions {
  team: string;
}

interface ChannelOptions extends TeamOptions {
  channel: string;
}

export interface PermissionOptions {
  permission: string;
}

const NO_NAMES: Names = new Set();

/** The role definitions by name. They arrive after the sign-in; until then nobody may do anything. */
export const getRoles = (state: StoreState) => state.entities.roles.roles;

export function splitRoles(roles: string | undefined): Names {
  return roles ? new Set(roles.split(" ")) : NO_NAMES;
}

function getPermissions(
  definitions: Readonly<Record<string, RoleRecord>>,
  roles: string | undefined,
  widerPermissions: Names = NO_NAMES,
): Names {
  const own = [...splitRoles(roles)].flatMap((role) => definitions[role]?.permissions ?? []);
  return new Set([...widerPermissions, ...own]);
}

export const getMySystemPermissions = createSelector(
  [getRoles, (state: StoreState) => getCurrentUser(state)?.roles],
  (definitions, roles) => getPermissions(definitions, roles),
);

/** What a user may do in the whole system holds in each team, and what holds in a team in each of its channels. */
export const getMyTeamPermissions = createSelector(
  [
    getRoles,
    (state: StoreState, { team }: TeamOptions) => getTeamMemberships(state)[team]?.roles,
    getMySystemPermissions,
  ],
  getPermissions,
);

/** Reads one membership: those of all channels change with each message. */
export const getMyChannelPermissions = createSelector(
  [
    getRoles,
    (state: StoreState, { channel }: ChannelOptions) => getMyChannelMemberships(state)[channel]?.roles,
    getMyTeamPermissions,
  ],
  getPermissions,
);

export function getMyCurrentChannelPermissions(state: StoreState): Names {
  return getMyChannelPermissions(state, {
    team: getCurrentTeamId(state),
    channel: getCurrentChannelId(state),
  });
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

export function haveICurrentChannelPermission(state: StoreState, { permission }: PermissionOptions): boolean {
  return getMyCurrentChannelPermissions(state).has(permission);
}
