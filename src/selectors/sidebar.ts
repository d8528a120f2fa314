/*
 * Builds the sidebar: which sections it has and which channel ids stand in each. A source selector
 * gives the channels, makeSort turns them into sorted ids, and makeGetRest takes away the ids that
 * belong to the unread or favorite section. getOrderedChannelIds then picks the sections and runs
 * their selectors with one set of arguments. The selectors take these by position, and much
 * depends on lists keeping their identity, since an equal but new array counts as a change further
 * on.
 */
import { shallowEqual } from "react-redux";
import { createSelector, createSelectorCreator, lruMemoize } from "reselect";
import {
  type ChannelPlace,
  isSamePlace,
  placeChannels,
  RECENT_FIRST,
  sortPlaces,
} from "@/model/channels/channel_order";
import { SidebarSectionTypes } from "@/model/constants/view";
import { getCurrentUserLocale, getMyChannelMemberships } from "@/selectors/common";
import { createIdsSelector } from "@/selectors/memoize";
import { getLastPostPerChannel } from "@/selectors/posts";
import { getFavoritesPreferences } from "@/selectors/preferences";
import {
  getDirectChannels,
  getFavoriteChannels,
  getOutsideChannels,
  getPrivateChannels,
  getPublicChannels,
  getUnreadChannelIds,
  getUnreadChannels,
  type KeptChannel,
  NO_POSTS,
  type SidebarChannel,
} from "@/selectors/sidebar_channels";
import type { StoreState } from "@/state/types/store";

/**
 * The order matters: the selectors that are combined here all receive these arguments by position,
 * and some read only the first one.
 */
type SectionArguments = [
  keptUnread?: KeptChannel,
  unreadsAtTop?: boolean,
  favoritesAtTop?: boolean,
  sorting?: string,
];

type GetChannels = (state: StoreState, ...args: SectionArguments) => readonly SidebarChannel[];

type GetSectionIds = (state: StoreState, ...args: SectionArguments) => string[];

/**
 * One shared array, so that a source that is switched off gives the same reference on each call.
 * It must not be changed in place.
 */
const NO_IDS: string[] = [];

const isPlaceList = (value: unknown): value is readonly ChannelPlace[] => Array.isArray(value);

/**
 * Runs on each argument of the sorting step. Lists of places are compared item by item, anything
 * else, such as the locale, by identity.
 */
function hasSamePlaces(a: unknown, b: unknown): boolean {
  if (a === b || !isPlaceList(a) || !isPlaceList(b)) {
    return a === b;
  }
  return (
    a.length === b.length &&
    a.every((place, index) => {
      const other = b[index];
      return other !== undefined && isSamePlace(place, other);
    })
  );
}

/**
 * Sorting is what takes time, so it is done again only when a name, a mute or a mention has changed. As the same
 * list is asked for in turns with different arguments, a few results are kept.
 */
const createOrderSelector = createSelectorCreator({
  memoize: lruMemoize,
  memoizeOptions: { equalityCheck: hasSamePlaces, resultEqualityCheck: shallowEqual, maxSize: 4 },
});

/**
 * The default applies when sorting is left out or undefined, so such calls share their results
 * with "alpha".
 */
const takeSorting = (
  _state: StoreState,
  _keptUnread?: KeptChannel,
  _unreadsAtTop?: boolean,
  _favoritesAtTop?: boolean,
  sorting = "alpha",
) => sorting;

/**
 * Works in two steps. Placing runs again whenever channels or memberships change, but the sort
 * after it compares the places by content and is skipped if they came out the same.
 */
function makeSort(getChannels: GetChannels, mentionsFirst = false): GetSectionIds {
  // Posts are read only when sorting by recency. Otherwise the constant NO_POSTS is the input, so
  // a new post alone doesn't cause new placing.
  const getPlaces = createSelector(
    [
      getChannels,
      getMyChannelMemberships,
      (state: StoreState, ...args: SectionArguments) =>
        takeSorting(state, ...args) === RECENT_FIRST ? getLastPostPerChannel(state) : NO_POSTS,
      takeSorting,
    ],
    (channels, members, lastPosts, sorting) =>
      placeChannels(channels, members, lastPosts, sorting, mentionsFirst),
  );
  // The wrapper hands on the state alone, so that the section arguments don't reach
  // getCurrentUserLocale as further parameters.
  return createOrderSelector([getPlaces, (state: StoreState) => getCurrentUserLocale(state)], sortPlaces);
}

export const getSortedUnreadChannelIds = makeSort(getUnreadChannels, true);
export const getFavoriteChannelIds = makeSort(getFavoriteChannels);
export const getPublicChannelIds = makeSort(getPublicChannels);
export const getPrivateChannelIds = makeSort(getPrivateChannels);
export const getDirectChannelIds = makeSort(getDirectChannels);
export const getOutsideChannelIds = makeSort(getOutsideChannels);

/**
 * The lists are joined before they are sorted, so the kinds of channels mix in a single order.
 */
export const getAllChannelIds = makeSort(
  createSelector(
    [getPublicChannels, getPrivateChannels, getDirectChannels],
    (publicChannels, privateChannels, directChannels) => [
      ...publicChannels,
      ...privateChannels,
      ...directChannels,
    ],
  ),
);

/**
 * The kept channel is among these ids, so it isn't repeated in its usual section. Without the
 * flag, unread ids are left out.
 */
const getUnreadIdsAtTop: GetSectionIds = (state, keptUnread, unreadsAtTop = true) =>
  unreadsAtTop ? getUnreadChannelIds(state, keptUnread) : NO_IDS;

/**
 * Takes the ids straight from the preferences, so a favorite that getFavoriteChannels hides
 * doesn't turn up in a lower section instead.
 */
const getFavoriteIdsAtTop: GetSectionIds = (state, _keptUnread, _unreadsAtTop, favoritesAtTop = true) =>
  favoritesAtTop ? getFavoritesPreferences(state) : NO_IDS;

export const getNothing: GetSectionIds = () => NO_IDS;

/** Leaves out what other sections show above this one. */
export function makeGetRest(
  getIds: GetSectionIds,
  { getUnreads = getUnreadIdsAtTop, getFavorites = getFavoriteIdsAtTop } = {},
): GetSectionIds {
  // The order of the ids is kept: with "b" unread and "c" favorite, ["a", "b", "c"] becomes ["a"].
  return createIdsSelector([getUnreads, getFavorites, getIds], (unreadIds, favoriteIds, ids) => {
    const shownAbove = new Set([...unreadIds, ...favoriteIds]);
    return ids.filter((id) => !shownAbove.has(id));
  });
}

/**
 * Favorites must not be taken away from themselves, or this list would be empty by default. Unread
 * ones are still left out.
 */
export const getSortedFavoriteChannelIds = makeGetRest(getFavoriteChannelIds, { getFavorites: getNothing });
export const getSortedPublicChannelIds = makeGetRest(getPublicChannelIds);
export const getSortedPrivateChannelIds = makeGetRest(getPrivateChannelIds);
export const getSortedDirectChannelIds = makeGetRest(getDirectChannelIds);
export const getSortedOutsideChannelIds = makeGetRest(getOutsideChannelIds);
export const getAllSortedChannelIds = makeGetRest(getAllChannelIds);

type SectionType = (typeof SidebarSectionTypes)[keyof typeof SidebarSectionTypes];

export interface SidebarSection {
  type: SectionType;
  name: string;
  /** Channel ids. */
  items: string[];
}

interface SectionKind {
  type: SectionType;
  name: string;
  getIds: GetSectionIds;
}

/**
 * Stands first when it is shown, so its ids don't pass through makeGetRest.
 */
const UNREADS: SectionKind = {
  type: SidebarSectionTypes.UNREADS,
  name: "UNREADS",
  getIds: getSortedUnreadChannelIds,
};

const FAVORITES: SectionKind = {
  type: SidebarSectionTypes.FAVORITE,
  name: "FAVORITE CHANNELS",
  getIds: getSortedFavoriteChannelIds,
};

const BY_TYPE: SectionKind[] = [
  { type: SidebarSectionTypes.PUBLIC, name: "PUBLIC CHANNELS", getIds: getSortedPublicChannelIds },
  { type: SidebarSectionTypes.PRIVATE, name: "PRIVATE CHANNELS", getIds: getSortedPrivateChannelIds },
  { type: SidebarSectionTypes.DIRECT, name: "DIRECT MESSAGES", getIds: getSortedDirectChannelIds },
  { type: SidebarSectionTypes.OUTSIDE, name: "OUTSIDE MESSAGES", getIds: getSortedOutsideChannelIds },
];

/**
 * Shares its selector with ALPHABETIC. The order comes from the sorting argument, not from the
 * kind.
 */
const RECENT: SectionKind = {
  type: SidebarSectionTypes.RECENT_ACTIVITY,
  name: "RECENT ACTIVITY",
  getIds: getAllSortedChannelIds,
};

const ALPHABETIC: SectionKind = {
  type: SidebarSectionTypes.ALPHA,
  name: "CHANNELS",
  getIds: getAllSortedChannelIds,
};

/**
 * With unreadsAtTop and "by_type" but without favoritesAtTop this gives UNREADS and then the
 * entries of BY_TYPE. Any other grouping, also undefined, ends in one combined section.
 */
function getSectionKinds(
  grouping: string | undefined,
  sorting: string | undefined,
  unreadsAtTop: boolean,
  favoritesAtTop: boolean,
): SectionKind[] {
  const combined = sorting === RECENT_FIRST ? RECENT : ALPHABETIC;
  return [
    ...(unreadsAtTop ? [UNREADS] : []),
    ...(favoritesAtTop ? [FAVORITES] : []),
    ...(grouping === "by_type" ? BY_TYPE : [combined]),
  ];
}

/**
 * A single slot for all callers: a call with a different outcome replaces it, so the list is the
 * same only from one call to the next.
 */
let lastSections: SidebarSection[] = [];

/** The sidebar in the order in which it is shown: the very same list while no section changes. */
export function getOrderedChannelIds(
  state: StoreState,
  keptUnread: KeptChannel | undefined,
  grouping: string | undefined,
  sorting: string | undefined,
  unreadsAtTop: boolean,
  favoritesAtTop: boolean,
): SidebarSection[] {
  // The flags that chose the sections also go to the selectors. Thus ids are taken away only for a
  // section that is really listed.
  const sections = getSectionKinds(grouping, sorting, unreadsAtTop, favoritesAtTop).map(
    ({ type, name, getIds }) => ({
      type,
      name,
      items: getIds(state, keptUnread, unreadsAtTop, favoritesAtTop, sorting),
    }),
  );
  // Items are compared by identity, which works because the selectors return the earlier array
  // when nothing changed. The name needs no check, as it goes with the type.
  const isUnchanged =
    sections.length === lastSections.length &&
    sections.every(({ type, items }, index) => {
      const last = lastSections[index];
      return type === last?.type && items === last.items;
    });
  if (!isUnchanged) {
    lastSections = sections;
  }
  return lastSections;
}
