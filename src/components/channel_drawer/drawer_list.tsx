/*
 * Draws title rows and channel rows in one list, for the sidebar's sections as well as for search
 * results. Heights are computed from the row data, so they have to agree with what SectionTitle
 * and ChannelItem really draw. The remaining props, the ref among them, go to FixedList untouched.
 */
import type { Ref } from "react";
import { ChannelItem, ROW_HEIGHT, type SelectChannel } from "@/components/channel_drawer/channel_item";
import type { DrawerRow } from "@/components/channel_drawer/drawer_rows";
import type { AddTarget } from "@/components/channel_drawer/new_channel_screens";
import { getTitleHeight, SectionTitle } from "@/components/channel_drawer/section_title";
import { FixedList } from "@/platform/views/fixed_list";
import type { FixedListProps, FixedListRef } from "@/platform/views/types/fixed_list";

interface DrawerListProps
  extends Pick<FixedListProps<DrawerRow>, "rows" | "subject" | "onScroll" | "dismissesKeyboard"> {
  ref?: Ref<FixedListRef>;
  onSelectChannel: SelectChannel;
  /**
   * The search results leave this out, as their title rows carry no add target.
   */
  onAdd?: (target: AddTarget) => void;
}

/**
 * Defined outside the component, so the list gets the same function in each render.
 */
const getHeight = (row: DrawerRow) => (row.kind === "title" ? getTitleHeight(row) : ROW_HEIGHT);

/** Channels below the titles of their sections. */
export function DrawerList({ onSelectChannel, onAdd, ...list }: DrawerListProps) {
  const renderRow = (row: DrawerRow) =>
    row.kind === "title" ? (
      <SectionTitle row={row} onAdd={onAdd} />
    ) : (
      <ChannelItem
        channelId={row.id}
        channel={row.found}
        isUnread={row.isUnread}
        onSelectChannel={onSelectChannel}
      />
    );
  return <FixedList getHeight={getHeight} renderRow={renderRow} {...list} />;
}
