/*
 * Builds the sections of the drawer's search and narrows them to a term. One structured selector
 * gathers the candidates from the store and from the channels that the server has found; each
 * section kind then turns them into entries with a prepared lower-case text. The sections are
 * memoized without regard to the term, so typing runs just filterSections over the prepared texts.
 * People without an open conversation get entries that look like channels and are marked as fake.
 */
import { createSelector, createStructuredSelector } from "reselect";
import type { MessageDescriptor } from "@/i18n/message";
import { sortChannelsByDisplayName } from "@/model/channels/channel_order";
import {
  isDirectChannel,
  isGroupChannel,
  isOpenChannel,
  isOutsideChannel,
  isPrivateChannel,
} from "@/model/channels/channel_utils";
import { General } from "@/model/constants/general";
import { displayUsername, getFullName } from "@/model/people/user_utils";
import type { ChannelRecord } from "@/model/types/channels";
import type { UserRecord } from "@/model/types/users";
import { BuildConfig } from "@/platform/build_config";
import type { ListedChannel } from "@/selectors/channel_row";
import { getArchivedChannels, getOtherChannels } from "@/selectors/channels";
import { getCurrentLocale, getCurrentUserId, getMyChannelMemberships, getUsers } from "@/selectors/common";
import { getExternalContacts } from "@/selectors/contacts";
import { getChannelsWithUnreadSection } from "@/selectors/displayable_channels";
import { getConfig } from "@/selectors/general";
import { getOutsideShowPreferences } from "@/selectors/preferences";
import { getProfilesInCurrentTeam, getUserIdsInChannels } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

interface SearchEntry {
  channel: ListedChannel;
  /** All that it can be found by, in lower case, one below the other. */
  text: string;
}

export interface SearchSection {
  /**
   * A key of sectionKinds; filterSections treats "archived" apart from the rest.
   */
  key: string;
  title: MessageDescriptor;
  entries: SearchEntry[];
}

/** Whom and what the sections are made of. */
type Candidates = ReturnType<typeof getCandidates>;

/**
 * The line break keeps a term from matching across two texts: "ann" and "lee" are not found by
 * "annlee".
 */
const joinTexts = (texts: readonly string[]): string => texts.join("\n").toLowerCase();

/**
 * Such an entry can be found by its display name alone, unlike people and groups.
 */
const toEntry = (channel: ListedChannel): SearchEntry => ({
  channel,
  text: joinTexts([channel.display_name]),
});

const listTexts = (user: UserRecord): string[] => [
  user.username,
  user.email,
  user.nickname,
  getFullName(user),
];

/** Stands for the conversation with that person, which may be yet to come. */
function toPerson(user: UserRecord, type: "D" | "E"): SearchEntry {
  const name = displayUsername(user, undefined, false);
  const { id, delete_at } = user;
  // The id is the user's and not a channel's, so whoever opens the entry must go by fake and
  // teammate_id.
  return {
    channel: { id, type, name, display_name: name, teammate_id: id, delete_at, fake: true },
    text: joinTexts([name, ...listTexts(user)]),
  };
}

/**
 * Lets a group be found by its members' names and addresses. While its members are not loaded, the
 * display name alone counts.
 */
function toGroup(channel: ListedChannel, { memberIds, profiles, currentUserId }: Candidates): SearchEntry {
  // The user is left out, or their own name would find every group with loaded members; ids
  // without a loaded profile are dropped.
  const members = [...(memberIds[channel.id] ?? [])]
    .filter((id) => id !== currentUserId)
    .flatMap((id) => profiles[id] ?? []);
  return { channel, text: joinTexts([channel.display_name, ...members.flatMap(listTexts)]) };
}

/**
 * Sorts in place, so callers must hand over an array of their own and never one from the store or
 * a selector.
 */
const sort = (entries: SearchEntry[], { locale }: Candidates): SearchEntry[] =>
  entries.sort((a, b) => sortChannelsByDisplayName(locale, a.channel, b.channel));

/**
 * Turns conversations into their people, who can then be found by nickname or e-mail as well. A
 * conversation whose teammate has no loaded profile is left out.
 */
function listPeopleOf(
  channels: readonly ListedChannel[],
  type: "D" | "E",
  { profiles }: Candidates,
): SearchEntry[] {
  return channels.flatMap(({ teammate_id = "" }) => {
    const teammate = profiles[teammate_id];
    return teammate ? toPerson(teammate, type) : [];
  });
}

const getTeammateId = (channel: ListedChannel) => channel.teammate_id;

/**
 * Lists people without a visible direct conversation. Someone whose conversation is closed is
 * missing from the channel lists and so turns up here, while the user and outside people are
 * excluded.
 */
function listMembers(candidates: Candidates): SearchEntry[] {
  const { people, outsideIds, currentUserId, channels } = candidates;
  const { directAndGroupChannels, favoriteChannels, unreadChannels } = channels;
  // Unread and favorite conversations are listed in other sections, so their people must be ruled
  // out too.
  const conversations = [directAndGroupChannels, favoriteChannels, unreadChannels]
    .flat()
    .filter(isDirectChannel);
  const listed = new Set([currentUserId, ...outsideIds, ...conversations.map(getTeammateId)]);
  return people.filter(({ id }) => !listed.has(id)).map((user) => toPerson(user, General.DM_CHANNEL));
}

/** With whom the user has closed an outside conversation. */
function listClosedOutside({ outsidePreferences, profiles, channels }: Candidates): SearchEntry[] {
  const { favoriteChannels, unreadChannels, outsideChannels } = channels;
  const listed = new Set([favoriteChannels, unreadChannels, outsideChannels].flat().map(getTeammateId));
  // The preference's name is the user's id. One set to "false" is skipped if the conversation is
  // listed anyway, for instance because it is unread.
  return outsidePreferences.flatMap(({ name, value }) => {
    const user = profiles[name];
    return user && value === "false" && !listed.has(name) ? toPerson(user, General.OUTSIDE_CHANNEL) : [];
  });
}

interface SectionKind {
  title: MessageDescriptor;
  list: (candidates: Candidates) => SearchEntry[];
}

/**
 * The order written here is the default order of the sections. Favorites have no section of their
 * own and are put back among the channels of their kind.
 */
const sectionKinds: Readonly<Record<string, SectionKind>> = {
  unreads: {
    title: { id: "mobile.channel_list.unreads", defaultMessage: "UNREADS" },
    // Left unsorted to keep those with mentions in front.
    list: ({ channels }) => channels.unreadChannels.map(toEntry),
  },
  dms: {
    title: { id: "sidebar.direct", defaultMessage: "DIRECT MESSAGES" },
    // Favorite conversations keep their channel and are found by display name; the other direct
    // ones become people. Unread ones are absent, as the lists hold them apart.
    list: (candidates) => {
      const { favoriteChannels, directAndGroupChannels } = candidates.channels;
      const groups = [...favoriteChannels, ...directAndGroupChannels].filter(isGroupChannel);
      return sort(
        [
          ...favoriteChannels.filter(isDirectChannel).map(toEntry),
          ...listPeopleOf(directAndGroupChannels.filter(isDirectChannel), General.DM_CHANNEL, candidates),
          ...groups.map((channel) => toGroup(channel, candidates)),
        ],
        candidates,
      );
    },
  },
  oms: {
    title: { id: "sidebar.outside", defaultMessage: "OUTSIDE MESSAGES" },
    // Joins open conversations with closed ones, so that a person can be found here after the
    // conversation was hidden.
    list: (candidates) => {
      const { favoriteChannels, outsideChannels } = candidates.channels;
      return sort(
        [
          ...favoriteChannels.filter(isOutsideChannel).map(toEntry),
          ...listPeopleOf(outsideChannels, General.OUTSIDE_CHANNEL, candidates),
          ...listClosedOutside(candidates),
        ],
        candidates,
      );
    },
  },
  channels: {
    title: { id: "mobile.channel_list.channels", defaultMessage: "CHANNELS" },
    list: (candidates) => {
      const { favoriteChannels, publicChannels, privateChannels } = candidates.channels;
      const favorites = favoriteChannels.filter(
        (channel) => isOpenChannel(channel) || isPrivateChannel(channel) || isOutsideChannel(channel),
      );
      return sort([...favorites, ...publicChannels, ...privateChannels].map(toEntry), candidates);
    },
  },
  members: {
    title: { id: "mobile.channel_list.members", defaultMessage: "MEMBERS" },
    list: (candidates) => sort(listMembers(candidates), candidates),
  },
  nonmembers: {
    title: { id: "mobile.channel_list.not_member", defaultMessage: "NOT A MEMBER" },
    // These are existing channels with their own ids; fake marks that the user has not joined. The
    // order stays as gathered, known channels before those the server found.
    list: ({ otherChannels }) => otherChannels.map((channel) => toEntry({ ...channel, fake: true })),
  },
  archived: {
    title: { id: "mobile.channel_list.archived", defaultMessage: "ARCHIVED" },
    list: ({ archivedChannels }) => archivedChannels.map(toEntry),
  },
};

/**
 * A configured order also selects: a section that it omits is not shown, and a key that
 * sectionKinds does not itself define is dropped.
 */
const sectionOrder = (BuildConfig.DrawerSearchOrder ?? Object.keys(sectionKinds)).filter((key) =>
  Object.hasOwn(sectionKinds, key),
);

/** Whether people may write only to members of their own teams. */
export const restrictsDirectMessages = (state: StoreState): boolean =>
  getConfig(state).RestrictDirectMessage !== General.RESTRICT_DIRECT_MESSAGE_ANY;

/**
 * Object.values makes a new array on every call, so without the memo the candidates would change
 * on each run and the sections be rebuilt.
 */
const getAllPeople = createSelector([getUsers], (profiles): readonly UserRecord[] => Object.values(profiles));

/**
 * The preference's value is not looked at, so people with closed outside conversations count as
 * outside too and stay out of the members.
 */
const getOutsideIds = createSelector(
  [getOutsideShowPreferences, getExternalContacts],
  (outside, contacts) => new Set([...outside.map(({ name }) => name), ...contacts.map(({ id }) => id)]),
);

type Found = readonly ChannelRecord[];

/** The open channels that the user is not in: those that are known anyway, and those that the server has found. */
const getChannelsToJoin = createSelector(
  [
    (state: StoreState) => getOtherChannels(state, false),
    (_state: StoreState, found: Found) => found,
    getMyChannelMemberships,
  ],
  (known, found, members) => {
    // The server may find what the store already has. With "open" known and "far" and "open"
    // found, the result is "open", "far".
    const knownIds = new Set(known.map(({ id }) => id));
    const others = found.filter(
      (channel) =>
        isOpenChannel(channel) &&
        channel.delete_at === 0 &&
        !members[channel.id] &&
        !knownIds.has(channel.id),
    );
    return [...known, ...others];
  },
);

/**
 * Both the state and the found channels are passed to every selector here. The result changes when
 * one of these values does, so the caller should keep the same found array between calls for the
 * memo to hold.
 */
const getCandidates = createStructuredSelector({
  channels: getChannelsWithUnreadSection,
  otherChannels: getChannelsToJoin,
  archivedChannels: getArchivedChannels,
  // Under the restriction, only the current team's people are offered.
  people: (state: StoreState) =>
    restrictsDirectMessages(state) ? getProfilesInCurrentTeam(state) : getAllPeople(state),
  profiles: getUsers,
  memberIds: getUserIdsInChannels,
  outsideIds: getOutsideIds,
  outsidePreferences: getOutsideShowPreferences,
  currentUserId: getCurrentUserId,
  locale: getCurrentLocale,
});

/** Everything that the user can jump to, in the order in which a search lists it. */
export const getSearchSections: (state: StoreState, found: Found) => SearchSection[] = createSelector(
  [getCandidates],
  (candidates) =>
    sectionOrder.flatMap((key) => {
      const kind = sectionKinds[key];
      // A section without entries is still returned; filterSections drops it.
      return kind ? { key, title: kind.title, entries: kind.list(candidates) } : [];
    }),
);

/** What a search for the term leaves of the sections. */
export function filterSections(
  sections: readonly SearchSection[],
  term: string,
  currentChannelId: string,
): SearchSection[] {
  // The stored texts are in lower case already, so lowering the term makes the match ignore case.
  // Spaces in the term count as typed.
  const wanted = term.toLowerCase();
  // Picks the test for a whole section. An empty term is contained in every text, so all sections
  // but the archived one stay complete.
  const isFound = (key: string) =>
    // Before anything is searched, an archived channel is listed only while the user is in it.
    wanted === "" && key === "archived"
      ? ({ channel }: SearchEntry) => channel.id === currentChannelId
      : ({ text }: SearchEntry) => text.includes(wanted);
  // Copies the sections instead of changing them, since they come from a memoized selector. For
  // "sailor@", the direct messages keep the group with that member, the members keep the person,
  // and the emptied sections vanish.
  return sections
    .map((section) => ({ ...section, entries: section.entries.filter(isFound(section.key)) }))
    .filter(({ entries }) => entries.length > 0);
}
