/*
 * Describes what the store holds of roles, schemes, groups and bots; it has types only and runs
 * nothing. The records name a few fields and let others through as unknown, so a reader must check
 * the type of such a field before using it.
 */
import type { UserRecord } from "@/model/types/users";

export interface RoleRecord {
  id: string;
  name: string;
  permissions: string[];
  [field: string]: unknown;
}

export interface RolesState {
  /** By name, not by id. */
  roles: Record<string, RoleRecord>;
  /** Names to load once the server's version is known. */
  pending: ReadonlySet<string>;
}

export interface SchemeRecord {
  id: string;
  [field: string]: unknown;
}

export interface SchemesState {
  schemes: Record<string, SchemeRecord>;
}

export interface GroupRecord {
  id: string;
  [field: string]: unknown;
}

export interface GroupTeamLink {
  group_id: string;
  team_id: string;
  [field: string]: unknown;
}

export interface GroupChannelLink {
  group_id: string;
  channel_id: string;
  [field: string]: unknown;
}

export interface GroupsState {
  groups: Record<string, GroupRecord>;
  /**
   * Either list may be absent, so look for it before reading.
   */
  syncables: Record<string, { teams?: GroupTeamLink[]; channels?: GroupChannelLink[] }>;
  /**
   * The count stands beside the list and need not equal its length.
   */
  members: Record<string, { members: UserRecord[]; totalMemberCount: number }>;
}

export interface BotRecord {
  user_id: string;
  description?: string;
  username?: string;
  display_name?: string;
  owner_id?: string;
  [field: string]: unknown;
}

export interface BotsState {
  /** By the bot's user id. */
  accounts: Record<string, BotRecord>;
}
