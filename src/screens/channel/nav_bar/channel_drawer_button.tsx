/*
 * Shows the menu button that opens the channel drawer, with a badge for what is unread elsewhere.
 * A selector folds the counts of the current team and of the other teams into one number, which
 * feeds both the badge and the spoken label.
 */
import { Pressable } from "react-native";
import { Badge } from "@/components/badge";
import { useSelector } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { NavBarButton } from "@/screens/channel/nav_bar/nav_bar_button";
import { getChannelDrawerBadgeCount } from "@/selectors/teams";
import { getUnreadsInCurrentTeam } from "@/selectors/unread_counts";
import type { StoreState } from "@/state/types/store";
import { Telemetry } from "@/utils/telemetry";

/** What waits for the user outside the current channel: a number of mentions, or -1 for mere messages. */
function getUnreadElsewhere(state: StoreState): number {
  const { mentionCount, messageCount } = getUnreadsInCurrentTeam(state);
  const otherTeams = getChannelDrawerBadgeCount(state);
  // A negative otherTeams stands for messages without mentions and must not lessen the sum: 2
  // mentions here and -1 elsewhere give 2. With 0 mentions, no messages here and -1 elsewhere, the
  // result is -1.
  const mentions = mentionCount + Math.max(otherTeams, 0);
  return mentions || (messageCount > 0 || otherTeams < 0 ? -1 : 0);
}

interface ChannelDrawerButtonProps {
  openDrawer: () => void;
  /** Beside a drawer that is always open, only a narrow area is left of the button. */
  visible?: boolean;
}

export function ChannelDrawerButton({ openDrawer, visible = true }: ChannelDrawerButtonProps) {
  const { formatMessage } = useFormatter();
  const count = useSelector(getUnreadElsewhere);
  const open = () => {
    // Started before the drawer opens, so that the measured time includes the opening.
    Telemetry.start(["channel:open_drawer"]);
    openDrawer();
  };
  // The strip still opens the drawer by touch, but is left out of the tab order and hidden from
  // screen readers.
  if (!visible) {
    return <Pressable style={{ width: 10, alignSelf: "stretch" }} tabIndex={-1} aria-hidden onPress={open} />;
  }
  const label = formatMessage({ id: "suggestion.mention.channels", defaultMessage: "My Channels" });
  // The label names the count just when it is above 0, so the marker -1 is never read out as a
  // number.
  return (
    <NavBarButton
      label={count > 0 ? `${label} (${count})` : label}
      icon={{ type: "ion", name: "md-menu" }}
      width={55}
      onPress={open}
      badge={<Badge count={count} style={{ top: -4, left: -13 }} />}
    />
  );
}
