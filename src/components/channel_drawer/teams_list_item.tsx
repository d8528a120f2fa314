/*
 * Draws one row of the team list, with the team's icon and mention badge, its name and a check
 * mark on the current team. The row gets nothing but an id and reads the rest from the store
 * itself, so a new mention in one team needn't redraw the whole list. A tap passes through the
 * guard to the parent's selectTeam, which does the switching.
 */
import { useState } from "react";
import { Text, View } from "react-native";
import { Badge } from "@/components/badge";
import { HERE } from "@/components/channel_drawer/channel_item";
import { useSelector } from "@/components/store_hooks";
import { TeamIcon } from "@/components/team_icon/team_icon";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { getCurrentTeamId } from "@/selectors/common";
import { getTeam, makeGetBadgeCountForTeamId } from "@/selectors/teams";
import { useTapGuard } from "@/utils/tap_guard";

interface TeamsListItemProps {
  teamId: string;
  selectTeam: (teamId: string) => void;
}

/**
 * A team called "Core" with 3 mentions is labelled "Core (3)", and without mentions just "Core".
 */
export function TeamsListItem({ teamId, selectTeam }: TeamsListItemProps) {
  const styles = getStyles(useTheme());
  // The state initializer makes this selector once for the row's whole life. Made in the render
  // body, it would be a new one each time and could remember nothing between renders.
  const [getMentions] = useState(() => makeGetBadgeCountForTeamId());
  const name = useSelector((state) => getTeam(state, teamId)?.display_name);
  const mentions = useSelector((state) => getMentions(state, teamId));
  const isCurrent = useSelector(getCurrentTeamId) === teamId;
  const select = useTapGuard(() => selectTeam(teamId));
  return (
    <Touchable
      label={mentions > 0 ? `${name} (${mentions})` : name}
      {...(isCurrent && HERE)}
      onPress={select}
      style={styles.row}
      pressedStyle={styles.pressed}
    >
      <View>
        <TeamIcon teamId={teamId} styleContainer={styles.icon} styleText={styles.initials} />
        <Badge count={mentions} style={styles.badge} />
      </View>
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      {isCurrent && <VectorIcon type="ion" name="md-checkmark" size={20} style={styles.check} />}
    </Touchable>
  );
}

/**
 * The badge's negative offsets push it 7 above and 8 beyond the right edge of the icon. The name
 * takes all the room left over, which keeps the check mark at the end of the row.
 */
const getStyles = makeStyleSheetFromTheme((theme) => ({
  row: { height: 64, flexDirection: "row", alignItems: "center", paddingHorizontal: 16 },
  pressed: { backgroundColor: changeOpacity(theme.sidebarTextHoverBg, 0.5) },
  icon: { width: 40, height: 40, borderRadius: 6, backgroundColor: "white" },
  initials: { fontSize: 18 },
  badge: { top: -7, right: -8 },
  name: { flex: 1, marginHorizontal: 16, fontSize: 17, color: theme.sidebarText },
  check: { color: theme.sidebarText },
}));
