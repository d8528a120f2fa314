/*
 * Builds states and records for tests. seedState lays the given slices over a base state, the
 * build functions complete a record from the few fields a test cares about, and keyById and
 * buildPreferences turn values into maps keyed the way lookups expect. In the record builders the
 * given fields are spread last, so they win over the defaults, even when one is explicitly
 * undefined.
 */
import { getPreferenceKey } from "@/model/preference_key";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { PostRecord } from "@/model/types/posts";
import type { PreferenceRecord } from "@/model/types/preferences";
import type { MyTeamMemberRecord, TeamRecord } from "@/model/types/teams";
import type { UserRecord } from "@/model/types/users";
import { initialState } from "@/state/initial_state";
import type { EntitiesState, StoreState } from "@/state/types/store";

/**
 * A test names only the slices it needs, and within each only the fields it needs.
 */
type Seed = { [Slice in keyof EntitiesState]?: Partial<EntitiesState[Slice]> };

/**
 * The offline part describes a quiet queue: online, nothing waiting and no retry planned.
 */
const emptyState: StoreState = {
  ...initialState,
  offline: {
    busy: false,
    lastTransaction: 0,
    online: true,
    outbox: [],
    retryToken: 0,
    retryCount: 0,
    retryScheduled: false,
  },
};

/** For tests: the state with some of the server's records replaced, by default that of a fresh app. */
export function seedState(seed: Seed, state = emptyState): StoreState {
  // The copy protects the base state, which the tests share by default; writing to its entities
  // directly would carry records from one test into the next.
  const entities = { ...state.entities };
  // The type parameter ties both sides of the assignment to the same slice, which a plain union of
  // slice names could not do. Merging goes one level deep: a map given in the seed replaces the
  // held map as a whole.
  const put = <Slice extends keyof Seed>(slice: Slice) => {
    entities[slice] = { ...entities[slice], ...seed[slice] };
  };
  for (const slice of Object.keys(seed)) {
    put(slice as keyof Seed);
  }
  return { ...state, entities };
}

export function buildUser(user: Partial<UserRecord> & { id: string }): UserRecord {
  return {
    username: user.id,
    email: `${user.id}@example.com`,
    nickname: "",
    first_name: "",
    last_name: "",
    position: "",
    roles: "system_user",
    locale: "en",
    auth_service: "",
    create_at: 1,
    update_at: 1,
    delete_at: 0,
    ...user,
  };
}

export function buildTeam(team: Partial<TeamRecord> & { id: string }): TeamRecord {
  return {
    name: team.id,
    display_name: team.id,
    type: "O",
    allow_open_invite: true,
    invite_id: "",
    create_at: 1,
    update_at: 1,
    delete_at: 0,
    ...team,
  };
}

export function buildTeamMember(
  member: Partial<MyTeamMemberRecord> & { team_id: string },
): MyTeamMemberRecord {
  // The same "me" is used for channel members, posts and preferences, so records built separately
  // belong to one user.
  return { user_id: "me", roles: "team_user", msg_count: 0, mention_count: 0, ...member };
}

export function buildChannel(channel: Partial<ChannelRecord> & { id: string }): ChannelRecord {
  return {
    team_id: "",
    type: "O",
    name: channel.id,
    display_name: channel.id,
    header: "",
    purpose: "",
    creator_id: "",
    create_at: 1,
    update_at: 1,
    delete_at: 0,
    last_post_at: 0,
    total_msg_count: 0,
    ...channel,
  };
}

/**
 * With the defaults of buildChannel, where total_msg_count is 0 as well, such a member has nothing
 * unread.
 */
export function buildChannelMember(
  member: Partial<ChannelMemberRecord> & { channel_id: string },
): ChannelMemberRecord {
  return {
    user_id: "me",
    roles: "channel_user",
    last_viewed_at: 0,
    msg_count: 0,
    mention_count: 0,
    notify_props: {},
    last_update_at: 0,
    ...member,
  };
}

/**
 * By default the post sits in the channel "town", so a test that wants the two to match builds a
 * channel with that id.
 */
export function buildPost(post: Partial<PostRecord> & { id: string }): PostRecord {
  return {
    create_at: 1,
    update_at: 1,
    edit_at: 0,
    delete_at: 0,
    user_id: "me",
    channel_id: "town",
    root_id: "",
    parent_id: "",
    message: "",
    type: "",
    ...post,
  };
}

/**
 * If two entries have the same id, the later one wins.
 */
export function keyById<Entry extends { id: string }>(...entries: Entry[]): Record<string, Entry> {
  return Object.fromEntries(entries.map((entry) => [entry.id, entry]));
}

/** A preference map from "category--name" to value. */
export function buildPreferences(values: Readonly<Record<string, string>>): Record<string, PreferenceRecord> {
  return Object.fromEntries(
    Object.entries(values).map(([key, value]) => {
      // "display--theme" gives the category "display" and the name "theme". A key without the
      // separator gets an empty name, and a third part would be dropped.
      const [category = "", name = ""] = key.split("--");
      // The map's own key comes from getPreferenceKey, so lookups made with that function find the
      // record whatever separator it uses.
      return [getPreferenceKey(category, name), { user_id: "me", category, name, value }];
    }),
  );
}
