/** "O" public, "P" private, "D" direct, "G" group, "E" outside conversation. */
export type ChannelType = "O" | "P" | "D" | "G" | "E";

/** A channel as the server sends it. Times are milliseconds since the epoch. */
export interface ChannelRecord {
  id: string;
  /** Empty for channels outside any team. */
  team_id: string;
  type: ChannelType;
  /** The name used in links; for "D" and "E" the two user ids joined by "__", the smaller first. */
  name: string;
  display_name: string;
  header: string;
  purpose: string;
  creator_id: string;
  create_at: number;
  update_at: number;
  delete_at: number;
  last_post_at: number;
  total_msg_count: number;
  /** The times of the latest posts that have been counted here and came after `last_post_at`. */
  counted_posts?: number[];
  scheme_id?: string;
  group_constrained?: boolean;
}

export interface ChannelNotifyProps {
  desktop?: "default" | "all" | "mention" | "none";
  push?: "default" | "all" | "mention" | "none";
  mark_unread?: "all" | "mention";
  ignore_channel_mentions?: "on" | "off" | "default";
}

export interface ChannelMemberRecord {
  channel_id: string;
  user_id: string;
  /** Role names separated by blanks. */
  roles: string;
  last_viewed_at: number;
  /** How many of the channel's posts the user has seen. */
  msg_count: number;
  mention_count: number;
  /** How many of them have been seen for certain, which answers on their way need not know. */
  read_count?: number;
  /** The server could not be told of the latest reading. */
  is_untold?: boolean;
  /** Absent while the client knows only when the user last viewed the channel. */
  notify_props?: ChannelNotifyProps;
  last_update_at: number;
  scheme_user?: boolean;
  scheme_admin?: boolean;
}

export interface ChannelStatsRecord {
  channel_id: string;
  member_count: number;
}

export interface ChannelsState {
  currentChannelId: string;
  channels: Record<string, ChannelRecord>;
  /** Channel ids by team id; those of direct conversations stand under the empty text. */
  channelsInTeam: Record<string, ReadonlySet<string>>;
  /** The current user's memberships by channel id. */
  myMembers: Record<string, ChannelMemberRecord>;
  /** By channel id, then by user id. */
  membersInChannel: Record<string, Record<string, ChannelMemberRecord>>;
  stats: Record<string, ChannelStatsRecord>;
  groupsAssociatedToChannel: Record<string, string[]>;
  totalCount: number;
}
