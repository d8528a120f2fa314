import { LegendList, type LegendListRef, type NativeScrollEvent } from "@legendapp/list/react-native";
import type { Ref } from "react";
import { shallowEqual } from "react-redux";
import { ChannelItem, ROW_HEIGHT, type SelectChannel } from "@/components/channel_drawer/channel_item";
import type { DrawerRow } from "@/components/channel_drawer/drawer_rows";
import type { AddTarget } from "@/components/channel_drawer/new_channel_screens";
import { SectionTitle } from "@/components/channel_drawer/section_title";
import { listProps } from "@/platform/views/list_props";

interface DrawerListProps {
  ref?: Ref<LegendListRef>;
  rows: DrawerRow[];
  onSelectChannel: SelectChannel;
  onAdd?: (target: AddTarget) => void;
  onScroll?: (scroll: NativeScrollEvent) => void;
  /** Takes the keyboard away as soon as the list moves. */
  dismissesKeyboard: boolean;
}

/** Channels below the titles of their sections. */
export function DrawerList({
  ref,
  rows,
  onSelectChannel,
  onAdd,
  onScroll,
  dismissesKeyboard,
}: DrawerListProps) {
  const renderRow = ({ item: row }: { item: DrawerRow }) =>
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
  return (
    <LegendList
      ref={ref}
      data={rows}
      renderItem={renderRow}
      keyExtractor={(row) => row.key}
      getItemType={(row) => row.kind}
      itemsAreEqual={shallowEqual}
      estimatedItemSize={ROW_HEIGHT}
      recycleItems
      onScroll={({ nativeEvent }) => onScroll?.(nativeEvent)}
      {...listProps(dismissesKeyboard)}
    />
  );
}
