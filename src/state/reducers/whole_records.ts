import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { FileInfoRecord } from "@/model/types/files";
import type { PostRecord } from "@/model/types/posts";
import type { MyTeamMemberRecord, TeamMemberRecord, TeamRecord } from "@/model/types/teams";
import type { UserRecord } from "@/model/types/users";

interface Kinds {
  user: UserRecord;
  team: TeamRecord;
  teamMember: TeamMemberRecord;
  myTeamMember: MyTeamMemberRecord;
  channel: ChannelRecord;
  channelMember: ChannelMemberRecord;
  post: PostRecord;
  file: FileInfoRecord;
}

/**
 * What everybody relies on, and some servers leave out. The time of the last change is not among it: a record without
 * one is always news.
 */
const DEFAULTS: { [Kind in keyof Kinds]: Partial<Kinds[Kind]> } = {
  user: {
    username: "",
    first_name: "",
    last_name: "",
    nickname: "",
    position: "",
    email: "",
    roles: "",
    delete_at: 0,
  },
  team: { name: "", display_name: "", delete_at: 0 },
  teamMember: { user_id: "", roles: "" },
  myTeamMember: { user_id: "", roles: "", msg_count: 0, mention_count: 0 },
  channel: {
    team_id: "",
    name: "",
    display_name: "",
    header: "",
    purpose: "",
    create_at: 0,
    delete_at: 0,
    last_post_at: 0,
    total_msg_count: 0,
  },
  channelMember: {
    user_id: "",
    roles: "",
    last_viewed_at: 0,
    msg_count: 0,
    mention_count: 0,
    last_update_at: 0,
  },
  post: { user_id: "", create_at: 0, delete_at: 0, root_id: "", message: "", type: "" },
  file: { name: "", extension: "", mime_type: "", size: 0 },
};

/** Fills in what the record lacks. One that lacks nothing stays the same object. */
export function makeWhole<Kind extends keyof Kinds>(kind: Kind, record: Partial<Kinds[Kind]>): Kinds[Kind] {
  const given: Record<string, unknown> = record;
  const missing = Object.entries(DEFAULTS[kind]).filter(
    ([name, value]) => typeof given[name] !== typeof value,
  );
  // Whoever stores a record knows that it has its id.
  return (missing.length > 0 ? { ...record, ...Object.fromEntries(missing) } : record) as Kinds[Kind];
}
