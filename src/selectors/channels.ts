/*
 * Looks up channels, lists those of a team and decides what the user may do in them. Lists of the
 * current team are made in stages: sidebar records are filtered by the team's ids, sorted into a
 * list of ids and then joined with the full records, so that a new post need not cause another
 * sorting. Lookups of a single channel by id go through getComplete instead, which names
 * conversations. Rights depend on hasNewPermissions, with the permissions of roles on one side and
 * settings on the other.
 */
import { shallowEqual } from "react-redux";
import { createSelector } from "reselect";
import { sortChannelsByDisplayName } from "@/model/channels/channel_order";
import {
  type CompletedChannel,
  completeDirectChannelInfo,
  isChannelMuted,
  isDefault,
  isDirectChannel,
  isGroupChannel,
  isOpenChannel,
} from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import { Permissions } from "@/model/constants/permissions";
import type {
  ChannelMemberRecord,
  ChannelRecord,
  ChannelStatsRecord,
  ChannelType,
} from "@/model/types/channels";
import type { PostRecord } from "@/model/types/posts";
import { canManageMembersOldPermissions } from "@/selectors/channel_permissions";
import {
  getAllChannels,
  getChannelsInTeam,
  getCurrentChannelId,
  getCurrentTeamId,
  getCurrentUser,
  getCurrentUserLocale,
  getMyChannelMemberships,
  getMyCurrentChannelMembership,
} from "@/selectors/common";
import { getConfig, hasNewPermissions } from "@/selectors/general";
import { createIdsSelector } from "@/selectors/memoize";
import { getAllPosts } from "@/selectors/posts";
import { getTeammateNameDisplaySetting } from "@/selectors/preferences";
import { haveICurrentChannelPermission, haveITeamPermission } from "@/selectors/roles";
import { getSidebarChannels, type SidebarChannel } from "@/selectors/sidebar_channels";
import { getCurrentTeamMembership, getMyTeams } from "@/selectors/teams";
import { isCurrentUserSystemAdmin } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";
import { findKeys } from "@/utils/large_record";

/**
 * One shared set, because a new one at each call would look like a change to the memoized
 * selectors that take it as input.
 */
const NO_IDS: ReadonlySet<string> = new Set();

export const getAllChannelStats = (state: StoreState) => state.entities.channels.stats;

/** Names conversations after their members. */
export const getComplete = createSelector(
  [(state: StoreState) => state.entities.users, getTeammateNameDisplaySetting],
  (users, teammateNameDisplay) => (channel: ChannelRecord) =>
    completeDirectChannelInfo(users, teammateNameDisplay, channel),
);

/** Each row of a list takes a selector of its own, which gives the same record until that channel changes. */
export function makeGetChannel() {
  // Any change to the users' state makes a new `complete` and runs this again. The shallow
  // comparison then gives back the earlier record if no field differs, so that components holding
  // it see no change.
  return createSelector(
    [(state: StoreState, { id }: { id: string }) => getAllChannels(state)[id], getComplete],
    (channel, complete): CompletedChannel | undefined => channel && complete(channel),
    { memoizeOptions: { resultEqualityCheck: shallowEqual } },
  );
}

const getOneChannel = makeGetChannel();

/**
 * Calls for various ids share one selector, so after a lookup of another id the record may be a
 * new one with equal fields. An unknown id gives undefined.
 */
export function getChannel(state: StoreState, channelId: string): CompletedChannel | undefined {
  return getOneChannel(state, { id: channelId });
}

/**
 * Kept apart from getOneChannel, so that lookups of other channels do not come between two
 * readings of the open one.
 */
const getOpenedChannel = makeGetChannel();

export function getCurrentChannel(state: StoreState): CompletedChannel | undefined {
  return getOpenedChannel(state, { id: getCurrentChannelId(state) });
}

/**
 * No membership is null, never undefined: getRedirectChannelNameForTeam compares with null
 * strictly.
 */
export function getMyChannelMember(state: StoreState, channelId: string): ChannelMemberRecord | null {
  return getMyChannelMemberships(state)[channelId] ?? null;
}

export function getCurrentChannelStats(state: StoreState): ChannelStatsRecord | undefined {
  return getAllChannelStats(state)[getCurrentChannelId(state)];
}

/** Of whatever team. */
export function getChannelByName(state: StoreState, name: string): ChannelRecord | null {
  const channels = getAllChannels(state);
  // Several teams may have a channel of this name, and the first match is taken.
  const [id = ""] = findKeys(channels, (channel) => channel.name === name);
  return channels[id] ?? null;
}

export function getChannelsIdForTeam(state: StoreState, teamId: string): string[] {
  return findKeys(getAllChannels(state), (channel) => channel.team_id === teamId);
}

type ByName<Channel> = Readonly<Record<string, Channel>>;

/** Without a prototype, as a channel may well be called "constructor". */
function keyByName<Channel extends { name: string }>(channels: readonly Channel[]): ByName<Channel> {
  // If two channels share a name, the later one in the list stays.
  const entries = Object.fromEntries(channels.map((channel) => [channel.name, channel]));
  return Object.assign(Object.create(null), entries);
}

/**
 * A team without a set of ids gets an empty map, and ids whose records are not loaded are passed
 * over.
 */
export const getChannelsNameMapInTeam = createSelector(
  [getAllChannels, (state: StoreState, teamId: string) => getChannelsInTeam(state)[teamId]],
  (channels, ids = NO_IDS) => keyByName([...ids].flatMap((id) => channels[id] ?? [])),
);

export const getChannelSetInCurrentTeam = (state: StoreState): ReadonlySet<string> =>
  getChannelsInTeam(state)[getCurrentTeamId(state)] ?? NO_IDS;

const getTeamChannels = createSelector([getSidebarChannels, getChannelSetInCurrentTeam], (channels, ids) =>
  channels.filter((channel) => ids.has(channel.id)),
);

/** Each post that names a channel reads it, so it has to outlast the counting of new posts. */
export const getChannelsNameMapInCurrentTeam = createSelector(
  [getTeamChannels],
  (channels): ByName<SidebarChannel> => keyByName(channels),
);

/**
 * The sorting must not depend on other fields than these: a change in one not named here would go
 * unnoticed by haveSameOrder and leave an outdated order.
 */
const ORDERING_FIELDS = ["id", "name", "display_name"] as const;

/**
 * Compares place by place. The lengths have to be checked too, since `every` on a shorter `a`
 * would not notice what `b` has beyond it.
 */
const haveSameOrder = (a: readonly SidebarChannel[], b: readonly SidebarChannel[]): boolean =>
  a.length === b.length &&
  a.every((channel, index) => ORDERING_FIELDS.every((field) => channel[field] === b[index]?.[field]));

/** The very same list until the order may change. To make that takes long, and every post changes some channel. */
const getNamedTeamChannels = createSelector([getTeamChannels], (channels) => [...channels], {
  memoizeOptions: { resultEqualityCheck: haveSameOrder },
});

/**
 * `sort` works in place, so it is given a copy: the list itself is the memoized result of
 * getNamedTeamChannels.
 */
const getSortedTeamChannelIds = createIdsSelector(
  [getNamedTeamChannels, (state: StoreState) => getCurrentUserLocale(state)],
  (channels, locale) =>
    [...channels].sort((a, b) => sortChannelsByDisplayName(locale, a, b)).map((channel) => channel.id),
);

/**
 * Fills the memoized order with the records as they are now, so a changed count reaches the list
 * without sorting. Ids without a record are skipped.
 */
export const getChannelsInCurrentTeam = createSelector(
  [getSortedTeamChannelIds, getAllChannels],
  (ids, channels) => ids.flatMap((id) => channels[id] ?? []),
);

/**
 * Open channels that the user is not in. Archived ones are included unless the second argument is
 * false.
 */
export const getOtherChannels = createSelector(
  [
    getChannelsInCurrentTeam,
    getMyChannelMemberships,
    (_state: StoreState, includeArchived = true) => includeArchived,
  ],
  (channels, members, includeArchived) =>
    channels.filter(
      (channel) =>
        isOpenChannel(channel) && !members[channel.id] && (includeArchived || channel.delete_at === 0),
    ),
);

export const getArchivedChannels = createSelector(
  [getChannelsInCurrentTeam, getMyChannelMemberships],
  (channels, members) => channels.filter((channel) => members[channel.id] && channel.delete_at !== 0),
);

/**
 * The name map holds sidebar records, so only the id is taken from it and the full record is
 * fetched.
 */
export function getDefaultChannel(state: StoreState): ChannelRecord | undefined {
  const id = getChannelsNameMapInCurrentTeam(state)[General.DEFAULT_CHANNEL]?.id;
  return id === undefined ? undefined : getAllChannels(state)[id];
}

/**
 * Keyed by team id. A team whose default channel is not loaded has no entry.
 */
export const getDefaultChannelForTeams = createSelector(
  [getAllChannels],
  (channels): Readonly<Record<string, ChannelRecord>> =>
    Object.fromEntries(
      findKeys(channels, isDefault).flatMap((id) => {
        const channel = channels[id];
        return channel ? [[channel.team_id, channel]] : [];
      }),
    ),
);

export const getMyFirstChannelForTeams = createSelector(
  [getAllChannels, getMyChannelMemberships, getMyTeams, (state: StoreState) => getCurrentUserLocale(state)],
  (channels, members, teams, locale): Readonly<Record<string, ChannelRecord>> => {
    const teamIds = new Set(teams.map((team) => team.id));
    const first: Record<string, ChannelRecord> = {};
    for (const id of findKeys(members, () => true)) {
      const channel = channels[id];
      // Passes over memberships whose channel is not loaded, and channels that belong to none of
      // the user's teams, such as conversations of two.
      if (!channel || !teamIds.has(channel.team_id)) {
        continue;
      }
      const held = first[channel.team_id];
      // Finds the first channel in one pass instead of sorting them all. With "Room 10" held,
      // "room 2" compares below zero and takes its place; on a tie the one met first stays.
      if (!held || sortChannelsByDisplayName(locale, channel, held) < 0) {
        first[channel.team_id] = channel;
      }
    }
    return first;
  },
);

/** The channel to open in a team: the default one where the user is in it or may join it. */
export function getRedirectChannelNameForTeam(state: StoreState, teamId: string): string {
  // If the default channel is not loaded, the empty id finds no membership, and the server's
  // version and the permission decide.
  const defaultId = getDefaultChannelForTeams(state)[teamId]?.id ?? "";
  const mayOpenDefault =
    getMyChannelMember(state, defaultId) !== null ||
    !hasNewPermissions(state) ||
    haveITeamPermission(state, { team: teamId, permission: Permissions.JOIN_PUBLIC_CHANNELS });
  // Someone without any loaded channel in the team still gets the default name, so callers can
  // count on having one.
  return mayOpenDefault
    ? General.DEFAULT_CHANNEL
    : (getMyFirstChannelForTeams(state)[teamId]?.name ?? General.DEFAULT_CHANNEL);
}

type NamedChannel = Pick<ChannelRecord, "name"> | null | undefined;

/** Only system admins are spared what a setting says about the default channel. */
function makeIsDefaultRestricted(setting: string) {
  // The setting is compared as a string, so nothing but "true" switches the restriction on. A
  // missing channel is not restricted.
  return (state: StoreState, channel: NamedChannel): boolean =>
    !!channel &&
    isDefault(channel) &&
    getConfig(state)[setting] === "true" &&
    !isCurrentUserSystemAdmin(state);
}

export const isChannelReadOnly = makeIsDefaultRestricted("ExperimentalPlazaIsReadOnly");

export const shouldHideDefaultChannel = makeIsDefaultRestricted("ExperimentalHidePlazainLHS");

export const isChannelReadOnlyById = (state: StoreState, channelId: string) =>
  isChannelReadOnly(state, getChannel(state, channelId));

/**
 * A type without an entry needs no permission where roles are defined: canManageChannelMembers
 * then says yes to everybody, as for type "E".
 */
export const MEMBER_PERMISSIONS: Partial<Record<ChannelType, string>> = {
  O: Permissions.MANAGE_PUBLIC_CHANNEL_MEMBERS,
  P: Permissions.MANAGE_PRIVATE_CHANNEL_MEMBERS,
};

export function canManageChannelMembers(state: StoreState): boolean {
  const channel = getCurrentChannel(state);
  // An undefined delete_at differs from 0 too, so this also refuses when there is no current
  // channel, and `channel` is defined from here on.
  if (channel?.delete_at !== 0 || isDirectChannel(channel) || isGroupChannel(channel) || isDefault(channel)) {
    return false;
  }
  if (hasNewPermissions(state)) {
    const permission = MEMBER_PERMISSIONS[channel.type];
    return !permission || haveICurrentChannelPermission(state, { permission });
  }
  // Whether the user is channel admin is read from this membership. Without one the answer is no,
  // even for a system admin.
  const member = getMyCurrentChannelMembership(state);
  return (
    member !== null &&
    canManageMembersOldPermissions(
      channel,
      getCurrentUser(state),
      getCurrentTeamMembership(state),
      member,
      getConfig(state),
    )
  );
}

/** Each call gives a selector of its own. */
export function filterPostIds(predicate: (channel: ChannelRecord, post: PostRecord) => boolean) {
  // Fails where the selector is made, not later when a post is first put to the predicate.
  if (typeof predicate !== "function") {
    throw new TypeError(`${predicate} is not a function`);
  }
  // The result keeps the order of postIds.
  return createIdsSelector(
    [getAllPosts, getAllChannels, (_state: StoreState, postIds: readonly string[]) => postIds],
    (posts, channels, postIds) =>
      postIds.filter((id) => {
        const post = posts[id];
        const channel = post && channels[post.channel_id];
        // Posts that are not loaded, or whose channel is not, are dropped without asking the
        // predicate, which can thus rely on both arguments.
        return channel && predicate(channel, post);
      }),
  );
}

export const isCurrentChannelMuted = (state: StoreState) =>
  isChannelMuted(getMyCurrentChannelMembership(state));
