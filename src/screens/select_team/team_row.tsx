/*
 * Draws one team in the list of teams to join: its icon, its display name and the address under
 * which it is found on the server. It keeps no state and leaves the choice of what a tap does to
 * its parent.
 */
import { Text, View } from "react-native";
import { TeamIcon } from "@/components/team_icon/team_icon";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import type { TeamRecord } from "@/model/types/teams";

interface TeamRowProps {
  team: TeamRecord;
  /** The server's address without its scheme. */
  serverName: string;
  onPress: () => void;
}

export function TeamRow({ team, serverName, onPress }: TeamRowProps) {
  const styles = getStyles(useTheme());
  // The display name is both the title and the label of the touchable, while the address uses the
  // team's name: "chat.example.com" and a team named "sales" give "chat.example.com/sales".
  return (
    <Touchable label={team.display_name} onPress={onPress} style={styles.row} pressedStyle={styles.pressed}>
      <TeamIcon
        teamId={team.id}
        styleContainer={styles.icon}
        styleText={styles.initials}
        styleImage={styles.picture}
      />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {team.display_name}
        </Text>
        <Text numberOfLines={1} style={styles.address}>
          {`${serverName}/${team.name}`}
        </Text>
      </View>
    </Touchable>
  );
}

/**
 * The texts take the width that the 40 wide icon leaves, so a long name is cut to its one line
 * instead of pushing past the edge.
 */
const getStyles = makeStyleSheetFromTheme((theme) => ({
  row: { flexDirection: "row", alignItems: "center", paddingHorizontal: 16, paddingVertical: 10 },
  pressed: { backgroundColor: changeOpacity(theme.centerChannelColor, 0.06) },
  icon: { width: 40, height: 40, borderRadius: 6, backgroundColor: theme.sidebarBg },
  initials: { fontSize: 18, color: theme.sidebarText },
  picture: { backgroundColor: "#FFF" },
  texts: { flex: 1, marginLeft: 14 },
  name: { fontSize: 18, color: theme.centerChannelColor },
  address: { fontSize: 12, color: fadeText(theme.centerChannelColor) },
}));
