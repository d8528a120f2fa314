/*
 * Draws one channel row with icon, name, spoken status and mention badge, and marks the current
 * channel both for the eye and for screen readers. Its data comes from a selector of its own,
 * which reads the state and, for search results, the given channel. A tap passes through a guard
 * and hands the parent the chosen channel and the one that is current at that moment; the parent
 * does the rest.
 */
import { useState } from "react";
import { Text, View } from "react-native";
import { shallowEqual } from "react-redux";
import { Badge } from "@/components/badge";
import { ChannelIcon, showsStatus } from "@/components/channel_icon";
import { SpokenStatus } from "@/components/profile_picture/spoken_status";
import { useShownPresence } from "@/components/profile_picture/use_shown_presence";
import { useSelector, useStore } from "@/components/store_hooks";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { ChannelRecord } from "@/model/types/channels";
import { type ListedChannel, makeGetChannelRow } from "@/selectors/channel_row";
import { getCurrentChannelId } from "@/selectors/common";
import { useTapGuard } from "@/utils/tap_guard";

/** What was chosen in the drawer; `fake` marks a channel that is yet to be joined, or a person. */
export type ChosenChannel = Pick<ChannelRecord, "id" | "display_name" | "type"> & { fake?: boolean };

/**
 * The second argument is read from the state at the tap, so it is not the value from the last
 * render.
 */
export type SelectChannel = (channel: ChosenChannel, currentChannelId: string) => void;

interface ChannelItemProps {
  channelId: string;
  /** Given for what a search has found. */
  channel?: ListedChannel;
  /**
   * Comes from the parent, not from the row's selector, and changes only the look of icon and
   * label.
   */
  isUnread?: boolean;
  onSelectChannel: SelectChannel;
}

export const ROW_HEIGHT = 34;

/** Tells a screen reader where the user is. */
export const HERE = { "aria-current": "page", accessibilityState: { selected: true } };

export function ChannelItem({ channelId, channel, isUnread, onSelectChannel }: ChannelItemProps) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const { formatMessage } = useFormatter();
  const { getState } = useStore();
  // The initializer runs once for each mounted row, so the selector survives new renders and is
  // not shared. If rows shared one that remembers its last arguments, they would push out each
  // other's results.
  const [getRow] = useState(() => makeGetChannelRow());
  // A new row object with equal fields causes no new render. This works for plain values; an array
  // or object built anew inside the row would defeat it.
  const row = useSelector((state) => getRow(state, channelId, channel), shallowEqual);
  useShownPresence(row && showsStatus(row) ? row.teammateId : undefined);
  // Takes the row as an argument and passes on its plain name, without the "(you)" that the label
  // may carry.
  const choose = useTapGuard(({ name, type, fake }: NonNullable<typeof row>) => {
    onSelectChannel({ id: channelId, display_name: name, type, fake }, getCurrentChannelId(getState()));
  });
  // The selector may have no row for this id. The check comes after the hooks, which have to run
  // either way.
  if (!row) {
    return null;
  }
  const { name, isCurrent, isMuted, mentions } = row;
  const label = row.isOwn
    ? formatMessage(
        { id: "channel_header.directchannel.you", defaultMessage: "{displayname} (you) " },
        { displayname: name },
      )
    : name;
  // The icon's count of members is taken from the commas in the name: "anna, ben, carl" gives 3,
  // and a name without a comma gives 1. The badge draws nothing for 0 mentions and a dot for a
  // number below 0.
  return (
    <Touchable
      {...(isCurrent && HERE)}
      onPress={() => choose(row)}
      style={[styles.row, isCurrent && styles.currentRow, isMuted && styles.mutedRow]}
      pressedStyle={styles.pressedRow}
    >
      {isCurrent && <View style={styles.bar} />}
      <ChannelIcon
        type={row.type}
        status={row.status}
        isArchived={row.isArchived}
        isBot={row.isBot}
        hasDraft={row.hasDraft}
        membersCount={name.split(",").length}
        isActive={isCurrent}
        isUnread={isUnread}
        size={16}
      />
      <Text
        numberOfLines={1}
        style={[styles.label, isUnread && styles.unreadLabel, isCurrent && styles.currentLabel]}
      >
        {label}
      </Text>
      {showsStatus(row) && <SpokenStatus status={row.status} />}
      <Badge count={mentions} style={styles.badge} />
    </Touchable>
  );
}

/**
 * The current row gives up its left padding of 16 for the bar, 5 wide with a margin of 11, so its
 * icon stays in line with the others. The badge is placed absolutely by default; here "relative"
 * puts it into the row, where the label shrinks to make room for it.
 */
const getStyles = makeStyleSheetFromTheme((theme) => ({
  row: {
    // In the browser a button is else as wide as what it says.
    width: "100%",
    height: ROW_HEIGHT,
    flexDirection: "row",
    alignItems: "center",
    paddingLeft: 16,
    paddingRight: 12,
  },
  currentRow: { paddingLeft: 0, backgroundColor: changeOpacity(theme.sidebarTextActiveColor, 0.1) },
  mutedRow: { opacity: 0.5 },
  pressedRow: { backgroundColor: changeOpacity(theme.sidebarTextHoverBg, 0.5) },
  bar: {
    alignSelf: "stretch",
    width: 5,
    marginRight: 11,
    backgroundColor: theme.sidebarTextActiveBorder,
  },
  // Next to its icon, whichever way it is read.
  label: { flex: 1, fontSize: 15, textAlign: "left", color: fadeText(theme.sidebarText) },
  unreadLabel: { fontWeight: "600", color: theme.sidebarUnreadText },
  currentLabel: { color: theme.sidebarTextActiveColor },
  badge: { position: "relative", marginLeft: 8 },
}));
