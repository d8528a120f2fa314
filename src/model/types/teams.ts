/** A team as the server sends it. Times are milliseconds since the epoch. */
export interface TeamRecord {
  id: string;
  /** The name used in links. */
  name: string;
  display_name: string;
  description?: string;
  /** "O": anyone may join; "I": by invitation. */
  type: "O" | "I";
  allow_open_invite: boolean;
  invite_id: string;
  scheme_id?: string;
  create_at: number;
  update_at: number;
  delete_at: number;
  last_team_icon_update?: number;
}

export interface TeamMemberRecord {
  team_id: string;
  user_id: string;
  /** Role names separated by blanks. */
  roles: string;
  delete_at?: number;
  scheme_user?: boolean;
  scheme_admin?: boolean;
}

/** The current user's membership, with the unread posts and mentions of the team. */
export interface MyTeamMemberRecord extends TeamMemberRecord {
  msg_count: number;
  mention_count: number;
}

export interface TeamUnreadRecord {
  team_id: string;
  msg_count: number;
  mention_count: number;
}

export interface TeamStatsRecord {
  team_id: string;
  total_member_count?: number;
  active_member_count?: number;
}

export interface TeamsState {
  currentTeamId: string;
  teams: Record<string, TeamRecord>;
  myMembers: Record<string, MyTeamMemberRecord>;
  /** By team id, then by user id. */
  membersInTeam: Record<string, Record<string, TeamMemberRecord>>;
  stats: Record<string, TeamStatsRecord>;
  groupsAssociatedToTeam: Record<string, string[]>;
  totalCount: number;
}
