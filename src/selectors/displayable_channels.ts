/*
 * Sorts the user's channels into the lists that the drawer's search shows. The stored channels of
 * the current team are first narrowed to those with a membership and marked if current.
 * Placeholders then join them, deleted ones go, names are completed and the whole is sorted by
 * type and name. Unread channels are split off before the rest is divided by favorite and type.
 * The building steps are plain functions over one shared argument tuple, and makeGetLists turns
 * such a function into a memoized selector.
 */
import { createSelector } from "reselect";
import { type PostsByChannel, sortChannelsByDisplayName } from "@/model/channels/channel_order";
import {
  type CompletedChannel,
  completeDirectChannelInfo,
  getDirectChannelName,
  getUserIdFromChannelName,
  isDirectChannel,
  isFavoriteChannel,
  isOpenChannel,
  isPrivateChannel,
  isUnreadChannel,
} from "@/model/channels/channel_utils";
import { isGroupOrDirectChannelVisible, isOutsideChannelVisible } from "@/model/channels/channel_visibility";
import { General } from "@/model/constants/general";
import { Preferences } from "@/model/constants/preferences";
import type { ChannelMemberRecord, ChannelType } from "@/model/types/channels";
import type { ServerConfig } from "@/model/types/general";
import type { PreferenceMap } from "@/model/types/preferences";
import type { UsersState } from "@/model/types/users";
import { getAllChannels, getCurrentChannelId, getMyChannelMemberships } from "@/selectors/common";
import { getConfig } from "@/selectors/general";
import { getLastPostPerChannel } from "@/selectors/posts";
import {
  getMyPreferences,
  getPreferencesByCategory,
  getTeammateNameDisplaySetting,
} from "@/selectors/preferences";
import { getChannelIdsForCurrentTeam } from "@/selectors/sidebar_channels";
import type { StoreState } from "@/state/types/store";
import { compareText } from "@/utils/collation";

/** A channel as the drawer's search lists it. */
export interface DisplayableChannel extends CompletedChannel {
  /**
   * Set while the stored channels are marked, so placeholders do not have it.
   */
  isCurrent?: boolean;
  /** Stands for a conversation that is yet to be created. */
  fake?: boolean;
}

/**
 * A read conversation that is neither a favorite nor visible under the user's preferences appears
 * in none of these lists.
 */
export interface DisplayableChannelLists {
  /**
   * Those with mentions come first; favorites and hidden conversations are included as long as
   * they are unread.
   */
  unreadChannels: DisplayableChannel[];
  /**
   * Read favorites of whatever type, sorted by name alone.
   */
  favoriteChannels: DisplayableChannel[];
  publicChannels: DisplayableChannel[];
  privateChannels: DisplayableChannel[];
  directAndGroupChannels: DisplayableChannel[];
  outsideChannels: DisplayableChannel[];
}

/**
 * Keyed by channel id.
 */
type MyMembers = Readonly<Record<string, ChannelMemberRecord>>;

/**
 * Direct and group channels share rank 2, so they mix and are ordered by name between themselves.
 */
const TYPE_ORDER: Record<ChannelType, number> = { O: 0, P: 1, D: 2, G: 2, E: 3 };

const PUNCTUATION = /[.,'"/#!$%^&*;:{}=\-_`~()]/g;

/**
 * Compares by type, then by display name without punctuation and case, then by the internal name;
 * a difference of 0 falls through to the next step. An open "Zed" precedes a private "Alpha" (0 -
 * 1 is negative), and among open channels "#beta" counts as "beta" and precedes "gamma".
 */
export function sortChannelsByTypeAndDisplayName(
  locale: string,
  a: DisplayableChannel,
  b: DisplayableChannel,
): number {
  const [aName, bName] = [a, b].map((channel) => channel.display_name.replace(PUNCTUATION, "").toLowerCase());
  return (
    TYPE_ORDER[a.type] - TYPE_ORDER[b.type] ||
    compareText(locale, aName ?? "", bName ?? "") ||
    compareText(locale, a.name.toLowerCase(), b.name.toLowerCase())
  );
}

/**
 * The id stays empty because no channel exists yet, so placeholders must be told apart by name.
 * The empty display name is filled in when listChannels completes the channel, and a delete_at of
 * 0 lets it pass the filter there.
 */
function makePlaceholder(currentUserId: string, userId: string): DisplayableChannel {
  return {
    id: "",
    team_id: "",
    type: General.DM_CHANNEL,
    name: getDirectChannelName(currentUserId, userId),
    display_name: "",
    header: "",
    purpose: "",
    creator_id: "",
    scheme_id: "",
    create_at: 0,
    update_at: 0,
    delete_at: 0,
    last_post_at: 0,
    total_msg_count: 0,
    group_constrained: false,
    fake: true,
  };
}

/** For those whom the user wants to see without having a conversation with them. */
function makePlaceholders(
  currentUserId: string,
  channels: readonly DisplayableChannel[],
  preferences: PreferenceMap,
): DisplayableChannel[] {
  // Taken from the channels before deleted ones are dropped, so a deleted conversation also keeps
  // its teammate from getting a placeholder.
  const teammateIds = new Set(
    channels.filter(isDirectChannel).map(({ name }) => getUserIdFromChannelName(currentUserId, name)),
  );
  // The preference's name is the teammate's id, and its value is the text "true", not a boolean.
  return [...getPreferencesByCategory(preferences, Preferences.CATEGORY_DIRECT_CHANNEL_SHOW)]
    .filter(([userId, { value }]) => userId !== "" && value === "true" && !teammateIds.has(userId))
    .map(([userId]) => makePlaceholder(currentUserId, userId));
}

/**
 * An empty locale falls back to the default just as a missing one does.
 */
const getLocale = ({ profiles, currentUserId }: UsersState) =>
  profiles[currentUserId]?.locale || General.DEFAULT_LOCALE;

/**
 * The order must match the input selectors in makeGetLists, which are passed on by position.
 */
export type ListArguments = [
  users: UsersState,
  channels: readonly DisplayableChannel[],
  myMembers: MyMembers,
  config: ServerConfig,
  preferences: PreferenceMap,
  teammateNameDisplay: string,
  lastPosts: PostsByChannel,
];

/**
 * Placeholders are added before the names are completed, and sorting comes last because it reads
 * those names. The sort in place works on the fresh array from map, so the memoized input stays
 * untouched.
 */
export function listChannels(args: ListArguments): DisplayableChannel[] {
  const [users, channels, , , preferences, teammateNameDisplay] = args;
  const locale = getLocale(users);
  return [...channels, ...makePlaceholders(users.currentUserId, channels, preferences)]
    .filter((channel) => channel.delete_at === 0)
    .map((channel) => completeDirectChannelInfo(users, teammateNameDisplay, channel))
    .sort((a, b) => sortChannelsByTypeAndDisplayName(locale, a, b));
}

/**
 * Expects the order that listChannels gives and keeps it by filtering; the favorites alone are
 * sorted again, since they mix types. Favorites skip the visibility checks, so one whose
 * conversation is switched off is still listed.
 */
export function splitByType(
  channels: readonly DisplayableChannel[],
  [users, , myMembers, config, preferences, , lastPosts]: ListArguments,
): Omit<DisplayableChannelLists, "unreadChannels"> {
  const { currentUserId, profiles } = users;
  const locale = getLocale(users);
  const isFavorite = (channel: DisplayableChannel) => isFavoriteChannel(preferences, channel.id);
  const others = channels.filter((channel) => !isFavorite(channel));
  return {
    favoriteChannels: channels.filter(isFavorite).sort((a, b) => sortChannelsByDisplayName(locale, a, b)),
    publicChannels: others.filter(isOpenChannel),
    privateChannels: others.filter(isPrivateChannel),
    directAndGroupChannels: others.filter((channel) =>
      isGroupOrDirectChannelVisible(
        channel,
        myMembers,
        config,
        preferences,
        currentUserId,
        profiles,
        lastPosts,
      ),
    ),
    outsideChannels: others.filter((channel) => {
      const otherId = getUserIdFromChannelName(currentUserId, channel.name);
      // An unloaded profile is replaced by the bare id. The last argument is false whenever the
      // caller has already taken out the unread channels.
      return isOutsideChannelVisible(
        profiles[otherId] ?? otherId,
        config,
        preferences,
        channel,
        lastPosts[channel.id],
        isUnreadChannel(myMembers, channel),
      );
    }),
  };
}

/**
 * Unread channels are removed before splitByType runs, so an unread favorite is listed once and a
 * hidden conversation with news still shows up.
 */
export function buildDisplayableChannelListWithUnreadSection(
  ...args: ListArguments
): DisplayableChannelLists {
  const [users, , myMembers] = args;
  const locale = getLocale(users);
  const all = listChannels(args);
  const unread = all
    .filter((channel) => isUnreadChannel(myMembers, channel))
    .sort((a, b) => sortChannelsByDisplayName(locale, a, b));
  // A placeholder has no membership, so it counts as having 0 mentions.
  const isMentioned = ({ id }: DisplayableChannel) => (myMembers[id]?.mention_count ?? 0) > 0;
  // Filtering the sorted list twice keeps the name order within both halves.
  return {
    unreadChannels: [...unread.filter(isMentioned), ...unread.filter((channel) => !isMentioned(channel))],
    ...splitByType(
      all.filter((channel) => !isUnreadChannel(myMembers, channel)),
      args,
    ),
  };
}

/** As they are stored: the name that the server gives a group tells who is in it. */
const getMarkedChannels = createSelector(
  [getChannelIdsForCurrentTeam, getAllChannels, getMyChannelMemberships, getCurrentChannelId],
  (ids, channels, members, currentChannelId) =>
    ids
      .flatMap((id) => (members[id] && channels[id]) || [])
      .map((channel) => ({ ...channel, isCurrent: channel.id === currentChannelId })),
);

/**
 * Every call creates a selector with its own cache. The whole users state is an input, so any
 * change to it, such as a newly loaded profile, rebuilds the lists.
 */
export const makeGetLists = <Lists>(build: (...args: ListArguments) => Lists) =>
  createSelector(
    [
      (state: StoreState) => state.entities.users,
      getMarkedChannels,
      getMyChannelMemberships,
      getConfig,
      getMyPreferences,
      getTeammateNameDisplaySetting,
      getLastPostPerChannel,
    ],
    build,
  );

/** The user's channels for the drawer's search. */
export const getChannelsWithUnreadSection = makeGetLists(buildDisplayableChannelListWithUnreadSection);
