/*
 * Shows the channels of the current team and, once the top of the list is scrolled away while
 * there are unreads, an indicator that leads back there. Sections come from the store and become
 * rows, and the same permission shapes both the rows and the menu behind the add button. Scrolling
 * feeds a debounced check that sets a single flag. Besides drawing, the component loads people for
 * the sections that can hold outside conversations.
 */
import { useEffect, useRef, useState } from "react";
import { View } from "react-native";
import { loadOutsidePeople } from "@/actions/people/sidebar_people";
import { ROW_HEIGHT, type SelectChannel } from "@/components/channel_drawer/channel_item";
import { DrawerList } from "@/components/channel_drawer/drawer_list";
import { getSidebarRows } from "@/components/channel_drawer/drawer_rows";
import { openAddTarget } from "@/components/channel_drawer/new_channel_screens";
import { TITLE_HEIGHT } from "@/components/channel_drawer/section_title";
import { UnreadIndicator } from "@/components/channel_drawer/unread_indicator";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { General } from "@/model/constants/general";
import { SidebarSectionTypes } from "@/model/constants/view";
import { afterInteractions } from "@/platform/views/interactions";
import { dismissKeyboard } from "@/platform/views/keyboard";
import type { FixedListRef } from "@/platform/views/types/fixed_list";
import { canCreateChannels } from "@/selectors/channel_permissions";
import { getCurrentTeamId } from "@/selectors/common";
import { isTablet } from "@/selectors/device";
import { getAllDrawerSections, getDrawerSections } from "@/selectors/drawer_sections";
import { debounce } from "@/utils/debounce";

const INDICATOR_DELAY_MS = 100;
/** A row counts as seen when it covers so much of the list. */
const SEEN_SHARE = 0.03;

/**
 * Typed as plain strings so that includes accepts any section type.
 */
const WITH_OUTSIDE_PEOPLE: readonly string[] = [
  SidebarSectionTypes.OUTSIDE,
  SidebarSectionTypes.UNREADS,
  SidebarSectionTypes.FAVORITE,
];

/** Where the first channel of the list ends, below the title of its section. */
const FIRST_ROW_END = TITLE_HEIGHT + ROW_HEIGHT;

/** The channels of the current team in their sections. */
export function SectionedChannelList({ onSelectChannel }: { onSelectChannel: SelectChannel }) {
  const dispatch = useDispatch();
  const isBeside = useSelector(isTablet);
  const teamId = useSelector(getCurrentTeamId);
  const sections = useSelector(getDrawerSections);
  const allSections = useSelector(getAllDrawerSections);
  const canCreatePrivate = useSelector((state) => canCreateChannels(state, General.PRIVATE_CHANNEL));
  const rows = getSidebarRows(sections, canCreatePrivate);
  const list = useRef<FixedListRef>(null);
  const hasUnreads = sections.some(
    ({ type, items }) => type === SidebarSectionTypes.UNREADS && items.length > 0,
  );
  const [isScrolled, setIsScrolled] = useState(false);
  // Kept in state to have one debounced function for the component's whole life. A new one in each
  // render would not know of the call still waiting in the old one.
  const [follow] = useState(() =>
    debounce((offset: number, height: number) => {
      // With a list 600 high, a row needs 18 of its height in sight to count as seen. The first
      // row is thus gone once the offset passes FIRST_ROW_END less 18.
      const isFirstRowGone = offset > FIRST_ROW_END - SEEN_SHARE * height;
      afterInteractions(() => setIsScrolled(isFirstRowGone));
    }, INDICATOR_DELAY_MS),
  );

  useEffect(() => {
    // Works on allSections, not on the sections that are drawn as rows. If the chosen types hold
    // no ids, nothing is dispatched.
    const ids = allSections
      .filter(({ type }) => WITH_OUTSIDE_PEOPLE.includes(type))
      .flatMap(({ items }) => items);
    if (ids.length > 0) {
      dispatch(loadOutsidePeople(ids));
    }
  }, [allSections, dispatch]);

  const select: SelectChannel = (...chosen) => {
    // On a tablet the list stays beside the channel after a choice, so the keyboard is dismissed
    // here. Where the drawer closes, ChannelSidebar does that in onDrawerClose.
    if (isBeside) {
      dismissKeyboard();
    }
    onSelectChannel(...chosen);
  };
  return (
    <View style={{ flex: 1 }}>
      <DrawerList
        ref={list}
        rows={rows}
        subject={teamId}
        onSelectChannel={select}
        onAdd={(target) => openAddTarget(target, canCreatePrivate)}
        onScroll={follow}
        dismissesKeyboard={isBeside}
      />
      {hasUnreads && isScrolled && <UnreadIndicator onPress={() => list.current?.goToStart()} />}
    </View>
  );
}
