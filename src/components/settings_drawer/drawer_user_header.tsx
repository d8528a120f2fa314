/*
 * Draws the top of the drawer, the user's picture with the full name beside it, as one button. The
 * press goes through useTapGuard, and what it opens is up to the caller.
 */
import { Text } from "react-native";
import { UserAvatar } from "@/components/profile_picture/user_avatar";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { getFullName } from "@/model/people/user_utils";
import type { UserRecord } from "@/model/types/users";
import { useTapGuard } from "@/utils/tap_guard";

interface DrawerUserHeaderProps {
  user: UserRecord;
  onPress: () => void;
}

export function DrawerUserHeader({ user, onPress }: DrawerUserHeaderProps) {
  const styles = getStyles(useTheme());
  // Can be empty. Then no name is drawn, and the button takes "Profile" as its label, so that it
  // still has one beside a mere picture. A long name is cut to one line.
  const fullName = getFullName(user);
  return (
    <Touchable
      label={fullName || { id: "mobile.routes.user_profile", defaultMessage: "Profile" }}
      onPress={useTapGuard(onPress)}
      style={styles.header}
    >
      <UserAvatar userId={user.id} size={50} showStatus={false} />
      {fullName !== "" && (
        <Text numberOfLines={1} style={styles.name}>
          {fullName}
        </Text>
      )}
    </Touchable>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  header: { flexDirection: "row", alignItems: "center", padding: 16 },
  name: { flex: 1, marginLeft: 14, fontSize: 18, color: fadeText(centerChannelColor) },
}));
