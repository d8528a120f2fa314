/*
 * Draws the header button that leads to the teams page, with the current team's icon and a badge
 * for mentions. What it shows comes from the store, and the caller decides only what a press does.
 * It renders nothing while there is no current team or when the user has fewer than two.
 */
import { View } from "react-native";
import { Badge } from "@/components/badge";
import { useSelector } from "@/components/store_hooks";
import { TeamIcon } from "@/components/team_icon/team_icon";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { getChannelDrawerBadgeCount, getCurrentTeam, getMyTeamsCount } from "@/selectors/teams";
import { useTapGuard } from "@/utils/tap_guard";

/** Shows the current team, and whether others have news. */
export function SwitchTeamsButton({ onShowTeams }: { onShowTeams: () => void }) {
  const styles = getStyles(useTheme());
  const { formatMessage } = useFormatter();
  const team = useSelector(getCurrentTeam);
  const teamsCount = useSelector(getMyTeamsCount);
  const mentions = useSelector(getChannelDrawerBadgeCount);
  const showTeams = useTapGuard(onShowTeams);
  // Has to come after the hooks, because React expects the same hooks in each render. The limit
  // agrees with ChannelSidebar, which builds a teams page only for more than one team, so the
  // button does not appear without a page to show.
  if (!team || teamsCount < 2) {
    return null;
  }
  // Three mentions make the label "Accounts (3)" with the default message, and none leave it at
  // "Accounts". The number is thus in the label as well as in the badge.
  const title = formatMessage({ id: "mobile.drawer.teamsTitle", defaultMessage: "Accounts" });
  return (
    <Touchable
      label={mentions > 0 ? `${title} (${mentions})` : title}
      onPress={showTeams}
      hitSlop={6}
      style={styles.button}
    >
      <VectorIcon type="fontawesome" name="chevron-left" size={12} style={styles.chevron} />
      <View style={styles.divider} />
      <TeamIcon teamId={team.id} styleContainer={styles.icon} styleText={styles.initials} />
      <Badge count={mentions} style={styles.badge} />
    </Touchable>
  );
}

/**
 * The button is 33 high, and the hitSlop of 6 on each side makes that 45 to touch. Negative
 * offsets shift the badge up and to the left, towards the button's corner.
 */
const getStyles = makeStyleSheetFromTheme((theme) => ({
  button: {
    height: 33,
    flexDirection: "row",
    alignItems: "center",
    paddingLeft: 8,
    paddingRight: 4,
    borderRadius: 6,
    backgroundColor: changeOpacity(theme.sidebarHeaderTextColor, 0.2),
  },
  chevron: { color: theme.sidebarHeaderTextColor },
  divider: {
    width: 1,
    height: 18,
    marginHorizontal: 6,
    backgroundColor: changeOpacity(theme.sidebarHeaderTextColor, 0.2),
  },
  icon: { width: 26, height: 26, borderRadius: 4 },
  initials: { fontSize: 14 },
  badge: { top: -7, left: -6 },
}));
