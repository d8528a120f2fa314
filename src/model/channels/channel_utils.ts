import { General } from "@/model/constants/general";
import { Preferences } from "@/model/constants/preferences";
import { displayUsername } from "@/model/people/user_utils";
import { getPreferenceKey } from "@/model/preference_key";
import type { ChannelMemberRecord, ChannelRecord, ChannelType } from "@/model/types/channels";
import type { PreferenceMap } from "@/model/types/preferences";
import type { Profiles, UserStatus, UsersState } from "@/model/types/users";
import { getCollator } from "@/utils/collation";
import { getValues } from "@/utils/large_record";

type TypedChannel = Pick<ChannelRecord, "type">;
type NamedChannel = Pick<ChannelRecord, "id" | "type" | "name" | "display_name">;

const isOfType = (type: ChannelType) => (channel: TypedChannel) => channel.type === type;

export const isDirectChannel = isOfType(General.DM_CHANNEL);
export const isGroupChannel = isOfType(General.GM_CHANNEL);
export const isOutsideChannel = isOfType(General.OUTSIDE_CHANNEL);
export const isOpenChannel = isOfType(General.OPEN_CHANNEL);
export const isPrivateChannel = isOfType(General.PRIVATE_CHANNEL);

/** Such a conversation is shown under the name of the other one. */
export const isOfTwo = (channel: TypedChannel) => isDirectChannel(channel) || isOutsideChannel(channel);

/** Every team has one channel that all its members are in. */
export const isDefault = (channel: Pick<ChannelRecord, "name">) => channel.name === General.DEFAULT_CHANNEL;

const NAME_SEPARATOR = "__";

/** A conversation of two is named after both, the smaller id first. */
export function getDirectChannelName(userId: string, otherUserId: string): string {
  const ids = userId < otherUserId ? [userId, otherUserId] : [otherUserId, userId];
  return ids.join(NAME_SEPARATOR);
}

export function getUserIdFromChannelName(userId: string, channelName: string): string {
  const [first = "", second = ""] = channelName.split(NAME_SEPARATOR);
  return first === userId ? second : first;
}

const idsByUsername = new WeakMap<Profiles, ReadonlyMap<string, string>>();

function getIdsByUsername(profiles: Profiles): ReadonlyMap<string, string> {
  let ids = idsByUsername.get(profiles);
  if (!ids) {
    ids = new Map(getValues(profiles).map((user) => [user.username, user.id]));
    idsByUsername.set(profiles, ids);
  }
  return ids;
}

/** Until its members are loaded, a group conversation is called by their usernames. */
export function getMemberIdsFromName(channelName: string, profiles: Profiles): string[] {
  const ids = getIdsByUsername(profiles);
  return channelName.split(", ").flatMap((username) => ids.get(username) ?? []);
}

export function getGroupDisplayNameFromUserIds(
  userIds: Iterable<string>,
  profiles: Profiles,
  currentUserId: string,
  teammateNameDisplay?: string,
): string {
  return [...userIds]
    .filter((id) => id !== currentUserId)
    .map((id) => displayUsername(profiles[id], teammateNameDisplay))
    .sort(getCollator(profiles[currentUserId]?.locale || General.DEFAULT_LOCALE).compare)
    .join(", ");
}

/** A conversation of two also tells who the other one is and whether they are there. */
export type CompletedChannel<Channel = ChannelRecord> = Channel & {
  teammate_id?: string;
  status?: UserStatus;
};

/** Gives a conversation the name that is shown for it; any other channel is handed back as it is. */
export function completeDirectChannelInfo<Channel extends NamedChannel>(
  { currentUserId, profiles, profilesInChannel, statuses }: UsersState,
  teammateNameDisplay: string,
  channel: Channel,
): CompletedChannel<Channel> {
  if (isOfTwo(channel)) {
    const teammateId = getUserIdFromChannelName(currentUserId, channel.name);
    return {
      ...channel,
      display_name: displayUsername(profiles[teammateId], teammateNameDisplay, false),
      teammate_id: teammateId,
      status: statuses[teammateId] ?? General.OFFLINE,
    };
  }
  if (isGroupChannel(channel)) {
    const memberIds = profilesInChannel[channel.id] ?? getMemberIdsFromName(channel.display_name, profiles);
    return {
      ...channel,
      display_name: getGroupDisplayNameFromUserIds(memberIds, profiles, currentUserId, teammateNameDisplay),
    };
  }
  return channel;
}

/** As `completeDirectChannelInfo`, from the profiles alone. */
export function completeDirectChannelDisplayName<Channel extends NamedChannel>(
  currentUserId: string,
  profiles: Profiles,
  teammateNameDisplay: string,
  channel: Channel,
): Channel {
  if (isOfTwo(channel)) {
    const teammate = profiles[getUserIdFromChannelName(currentUserId, channel.name)];
    return { ...channel, display_name: displayUsername(teammate, teammateNameDisplay) };
  }
  if (isGroupChannel(channel)) {
    const memberIds = getMemberIdsFromName(channel.display_name, profiles);
    return {
      ...channel,
      display_name: getGroupDisplayNameFromUserIds(memberIds, profiles, currentUserId, teammateNameDisplay),
    };
  }
  return channel;
}

/** Makes the name used in links. Only the first run of dashes becomes one, as the server's other clients do it. */
export function cleanUpUrlable(displayName: string): string {
  return displayName
    .trim()
    .replace(/-/g, " ")
    .replace(/[^\w\s]/g, "")
    .toLowerCase()
    .replace(/\s/g, "-")
    .replace(/-{2,}/, "-")
    .replace(/^-+|-+$/g, "");
}

export function isFavoriteChannel(preferences: PreferenceMap, channelId: string): boolean {
  return preferences[getPreferenceKey(Preferences.CATEGORY_FAVORITE_CHANNEL, channelId)]?.value === "true";
}

/** Only mentions make a muted channel unread. */
export function isChannelMuted(
  member: Pick<ChannelMemberRecord, "notify_props"> | null | undefined,
): boolean {
  return member?.notify_props?.mark_unread === General.MENTION;
}

export function isUnreadChannel(
  myMembers: Readonly<Record<string, ChannelMemberRecord>>,
  channel: Pick<ChannelRecord, "id" | "total_msg_count">,
): boolean {
  const member = myMembers[channel.id];
  return (
    member !== undefined &&
    (member.mention_count > 0 || (channel.total_msg_count !== member.msg_count && !isChannelMuted(member)))
  );
}

export function filterChannelsMatchingTerm<Channel extends Partial<NamedChannel>>(
  channels: readonly (Channel | null | undefined)[],
  term: string,
): Channel[] {
  const wanted = term.toLowerCase();
  return channels.filter(
    (channel): channel is Channel =>
      !!channel &&
      [channel.name, channel.display_name].some((text = "") => text.toLowerCase().startsWith(wanted)),
  );
}

/** A post so long before the last one isn't announced late: the last one is dated ahead. */
const LEAST_LEAD_MS = 60_000;

/** Whether the channel's count includes the post of that time. Shortly after a load, its event may come late. */
export const isPostCounted = (
  { last_post_at, counted_posts = [] }: ChannelRecord,
  postedAt: number,
  mayBeLate: boolean,
) =>
  (postedAt <= last_post_at && (mayBeLate || postedAt > last_post_at - LEAST_LEAD_MS)) ||
  counted_posts.includes(postedAt);

/** Of the two records the member's may be the newer one. */
export const countUnread = (channel: ChannelRecord, member: ChannelMemberRecord): number =>
  Math.max(channel.total_msg_count - member.msg_count, 0);
