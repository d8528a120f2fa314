/*
 * Builds records from short drafts, fills in the fields a draft leaves out and puts the result
 * into the store. The longest path is `addConversation`, which works out a name, makes the channel
 * with `addChannel` and then adds the people with `addChannelMember`. That last step reads the
 * channel back from the store, so the channel has to be saved first. No rights are checked and no
 * events sent here; a caller such as `createChannel` does both. Times come from the caller, so
 * records made together can share one.
 */
import { extname } from "node:path";
import type { ChannelMemberRecord, ChannelRecord, ChannelType } from "@/model/types/channels";
import type { CustomEmojiRecord } from "@/model/types/emojis";
import type { FileInfoRecord } from "@/model/types/files";
import type { PreferenceRecord } from "@/model/types/preferences";
import type { TeamMemberRecord, TeamRecord } from "@/model/types/teams";
import type { UserRecord } from "@/model/types/users";
import type { FormFile } from "./multipart";
import type { PasswordHash } from "./passwords";
import { type Picture, parsePicture } from "./pictures";
import type { Store, StoredFile } from "./store";

interface PersonDraft {
  firstName: string;
  lastName: string;
  position?: string;
  nickname?: string;
  roles?: string;
  createAt: number;
}

/**
 * Draws the username and address from the two names: "Mara" and "Lindqvist" give "maralindqvist".
 * Two people with the same names would get the same username, as nothing here looks for an
 * existing one.
 */
export function addPerson(store: Store, draft: PersonDraft, password?: PasswordHash): UserRecord {
  const { firstName, lastName, createAt } = draft;
  // Clients write a mention from the two names and look it up as a username.
  const username = `${firstName}${lastName}`.toLowerCase().replaceAll(" ", "");
  const user = store.saveUser({
    id: store.newId(),
    username,
    // People are also found by their address; a short domain keeps it from matching every search.
    email: `${username}@sea.test`,
    first_name: firstName,
    last_name: lastName,
    nickname: draft.nickname ?? "",
    position: draft.position ?? "",
    roles: draft.roles ?? "system_user",
    locale: "en",
    notify_props: {
      channel: "true",
      comments: "never",
      desktop: "mention",
      desktop_sound: "true",
      email: "true",
      first_name: "false",
      mention_keys: "",
      push: "mention",
      push_status: "away",
    },
    timezone: { useAutomaticTimezone: "true", automaticTimezone: "", manualTimezone: "" },
    auth_service: "",
    create_at: createAt,
    update_at: createAt,
    delete_at: 0,
    last_picture_update: 0,
  });
  // Without a password the person exists but has no entry among the credentials.
  if (password) {
    store.credentials.set(user.id, { password });
  }
  // `chosen: false` matters: `followConnection` may then replace the status once the person
  // connects. The entry is written directly, so nobody is told of it.
  store.statuses.set(user.id, { status: "offline", chosen: false });
  return user;
}

export function addTeam(store: Store, name: string, displayName: string, createAt: number): TeamRecord {
  const team: TeamRecord = {
    id: store.newId(),
    name,
    display_name: displayName,
    type: "O",
    allow_open_invite: true,
    invite_id: store.newId(),
    scheme_id: "",
    create_at: createAt,
    update_at: createAt,
    delete_at: 0,
    last_team_icon_update: 0,
  };
  store.teams.set(team.id, team);
  return team;
}

export function addTeamMember(
  store: Store,
  teamId: string,
  userId: string,
  isAdmin = false,
): TeamMemberRecord {
  // `roles` and `scheme_admin` state the same thing twice and both follow from `isAdmin`; a change
  // to one needs a change to the other.
  const member: TeamMemberRecord = {
    team_id: teamId,
    user_id: userId,
    roles: isAdmin ? "team_user team_admin" : "team_user",
    delete_at: 0,
    scheme_user: true,
    scheme_admin: isAdmin,
  };
  store.teamMembers.set(teamId, userId, member);
  return member;
}

interface ChannelDraft {
  teamId?: string;
  type?: ChannelType;
  name: string;
  displayName?: string;
  purpose?: string;
  header?: string;
  creatorId: string;
  createAt: number;
}

/**
 * An absent team becomes "", which marks a conversation outside the teams, and an absent type
 * becomes "O", a public channel.
 */
export function addChannel(store: Store, draft: ChannelDraft): ChannelRecord {
  return store.saveChannel({
    id: store.newId(),
    team_id: draft.teamId ?? "",
    type: draft.type ?? "O",
    name: draft.name,
    display_name: draft.displayName ?? "",
    header: draft.header ?? "",
    purpose: draft.purpose ?? "",
    creator_id: draft.creatorId,
    create_at: draft.createAt,
    update_at: draft.createAt,
    delete_at: 0,
    last_post_at: 0,
    total_msg_count: 0,
    scheme_id: "",
    group_constrained: false,
  });
}

/** A new member has everything written so far behind them, and nothing waiting. */
export function addChannelMember(
  store: Store,
  channelId: string,
  userId: string,
  time: number,
  isAdmin = false,
): ChannelMemberRecord {
  // `msg_count` starts at the channel's present total: someone who joins after 40 messages starts
  // at 40, so the difference between the two is 0.
  const member: ChannelMemberRecord = {
    channel_id: channelId,
    user_id: userId,
    roles: isAdmin ? "channel_user channel_admin" : "channel_user",
    last_viewed_at: time,
    msg_count: store.channel(channelId).total_msg_count,
    mention_count: 0,
    notify_props: { desktop: "default", push: "default", mark_unread: "all" },
    last_update_at: time,
    scheme_user: true,
    scheme_admin: isAdmin,
  };
  store.channelMembers.set(channelId, userId, member);
  return member;
}

/** The name of a conversation outside the teams, the same whoever opens it. */
export function conversationName(type: ChannelType, userIds: string[]): string {
  // The copy made by `toSorted` keeps the caller's order, which `addConversation` still needs to
  // find the creator in first place.
  const ids = userIds.toSorted();
  // A group's sorted ids are joined without a separator, other conversations take the first and
  // the last: "b" and "a" give "a__b". A single id "a" is both first and last and gives "a__a".
  return type === "G" ? ids.join("") : `${ids[0]}__${ids.at(-1)}`;
}

export function addConversation(
  store: Store,
  type: ChannelType,
  userIds: string[],
  createAt: number,
): ChannelRecord {
  // Mapped into a list of its own, so the sorting in place below leaves `userIds` untouched.
  const usernames = userIds.map((id) => store.user(id).username);
  const channel = addChannel(store, {
    type,
    name: conversationName(type, userIds),
    displayName: type === "G" ? usernames.sort().join(", ") : "",
    creatorId: userIds[0] ?? "",
    createAt,
  });
  // The members come after the channel because its message total is read for each of them.
  for (const userId of userIds) {
    addChannelMember(store, channel.id, userId, createAt);
  }
  return channel;
}

export function savePreference(store: Store, preference: PreferenceRecord): void {
  store.preferences.set(preference.user_id, preferenceKey(preference), preference);
}

/**
 * Within one user's preferences this is the identity: the same category and name give the same
 * key, whatever the value. Code that looks up a preference has to build its key here too.
 */
export function preferenceKey({ category, name }: PreferenceRecord): string {
  return `${category}--${name}`;
}

/** Switches on what the name stands for, such as the conversation with a user in the sidebar. */
export function setPreference(store: Store, userId: string, category: string, name: string): void {
  savePreference(store, { user_id: userId, category, name, value: "true" });
}

interface EmojiDraft {
  name: string;
  creatorId: string;
  createAt: number;
}

/**
 * The picture is filed under the emoji's own id, so both entries have to be added and removed
 * together.
 */
export function addEmoji(
  store: Store,
  { name, creatorId, createAt }: EmojiDraft,
  picture: Picture,
): CustomEmojiRecord {
  const times = { create_at: createAt, update_at: createAt, delete_at: 0 };
  const emoji = { id: store.newId(), name, creator_id: creatorId, ...times };
  store.emojis.set(emoji.id, emoji);
  store.pictures.set(emoji.id, picture);
  return emoji;
}

export function addFile(
  store: Store,
  { name, type, content }: FormFile,
  owner: Pick<StoredFile, "userId" | "channelId">,
  time: number,
): FileInfoRecord {
  // The content decides, not the upload's claims: if it parses as a picture, its type replaces the
  // declared one and its size is kept. Otherwise the declared type stays and width and height are
  // 0. The extension still comes from the name, so "Tide.PNG" gives "png" and a name without one
  // gives "".
  const picture = parsePicture(content);
  const info: FileInfoRecord = {
    id: store.newId(),
    user_id: owner.userId,
    name,
    extension: extname(name).slice(1).toLowerCase(),
    size: content.length,
    mime_type: picture?.type ?? type,
    width: picture?.width ?? 0,
    height: picture?.height ?? 0,
    has_preview_image: picture !== undefined,
    create_at: time,
  };
  store.files.set(info.id, { info, content, ...owner });
  return info;
}
