/*
 * Flattens sections into the rows that the drawer's list shows: a title row, then one row for each
 * channel. The sidebar's rows carry only channel ids, while search rows also bring the channel
 * that was found. The flags on a title row decide which dividing lines are drawn and therefore how
 * high the row is.
 */
import type { AddTarget } from "@/components/channel_drawer/new_channel_screens";
import type { MessageDescriptor } from "@/i18n/message";
import { SidebarSectionTypes } from "@/model/constants/view";
import type { ListedChannel } from "@/selectors/channel_row";
import type { SearchSection } from "@/selectors/drawer_search";
import type { SidebarSection } from "@/selectors/sidebar";

export interface TitleRow {
  kind: "title";
  /**
   * The section's type in the sidebar, and the section's own key in a search.
   */
  key: string;
  title: MessageDescriptor;
  isFirst: boolean;
  isEmpty: boolean;
  /**
   * When this is missing, the title has no button.
   */
  add?: AddTarget;
}

interface ChannelRow {
  kind: "channel";
  key: string;
  id: string;
  /** Given for what a search has found. */
  found?: ListedChannel;
  isUnread: boolean;
}

export type DrawerRow = TitleRow | ChannelRow;

interface SectionLook {
  title: MessageDescriptor;
  add?: AddTarget;
}

/**
 * Being a Record over the section types, this fails to compile when a type has no entry.
 */
const looks: Record<SidebarSection["type"], SectionLook> = {
  [SidebarSectionTypes.UNREADS]: {
    title: { id: "mobile.channel_list.unreads", defaultMessage: "UNREADS" },
  },
  [SidebarSectionTypes.FAVORITE]: { title: { id: "sidebar.favorite", defaultMessage: "FAVORITE CHANNELS" } },
  [SidebarSectionTypes.PUBLIC]: {
    title: { id: "sidebar.channels", defaultMessage: "PUBLIC CHANNELS" },
    add: "moreChannels",
  },
  [SidebarSectionTypes.PRIVATE]: {
    title: { id: "sidebar.pg", defaultMessage: "PRIVATE CHANNELS" },
    add: "privateChannel",
  },
  [SidebarSectionTypes.DIRECT]: {
    title: { id: "sidebar.direct", defaultMessage: "DIRECT MESSAGES" },
    add: "directConversation",
  },
  [SidebarSectionTypes.OUTSIDE]: {
    title: { id: "sidebar.outside", defaultMessage: "OUTSIDE MESSAGES" },
    add: "outsideConversation",
  },
  [SidebarSectionTypes.RECENT_ACTIVITY]: {
    title: { id: "sidebar.types.recent", defaultMessage: "RECENT ACTIVITY" },
    add: "options",
  },
  [SidebarSectionTypes.ALPHA]: {
    title: { id: "mobile.channel_list.channels", defaultMessage: "CHANNELS" },
    add: "options",
  },
};

/** The sidebar's sections one after the other, each below its title. */
export function getSidebarRows(
  sections: readonly SidebarSection[],
  canCreatePrivateChannels: boolean,
): DrawerRow[] {
  // An empty unreads section is dropped before the rows are numbered, so the section after it gets
  // index 0 and counts as first. Other sections keep their title when empty, and with it the
  // button to add something. With no unreads and two favorites in front, the rows begin with the
  // favorites title and its two channels.
  return sections
    .filter(({ type, items }) => type !== SidebarSectionTypes.UNREADS || items.length > 0)
    .flatMap(({ type, items }, index): DrawerRow[] => {
      const { title, add } = looks[type];
      // Only the private section depends on the permission. Without it the title remains, but its
      // button goes.
      const canAdd = add !== "privateChannel" || canCreatePrivateChannels;
      return [
        {
          kind: "title",
          key: type,
          title,
          isFirst: index === 0,
          isEmpty: items.length === 0,
          add: canAdd ? add : undefined,
        },
        ...items.map((id) => ({
          kind: "channel" as const,
          key: id,
          id,
          isUnread: type === SidebarSectionTypes.UNREADS,
        })),
      ];
    });
}

/** Somebody may stand in two sections, with a direct and with an outside conversation. */
export function getSearchRows(sections: readonly SearchSection[]): DrawerRow[] {
  // The section's key in front of the channel id keeps row keys distinct when one id is found
  // twice, as in "a:1" and "b:1". Title rows are always marked as not empty, so the caller should
  // pass only sections that have entries.
  return sections.flatMap(({ key, title, entries }, index): DrawerRow[] => [
    { kind: "title", key, title, isFirst: index === 0, isEmpty: false },
    ...entries.map(({ channel }) => ({
      kind: "channel" as const,
      key: `${key}:${channel.id}`,
      id: channel.id,
      found: channel,
      isUnread: key === "unreads",
    })),
  ]);
}
