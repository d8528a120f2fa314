import { Text, View } from "react-native";
import { useSelector } from "react-redux";
import type { ListRowProps } from "@/components/custom_list/custom_list";
import { CustomListRow } from "@/components/custom_list/custom_list_row";
import type { ListItem } from "@/components/custom_list/list_item";
import { LocalizedText } from "@/components/localized_text";
import { BotBadge } from "@/components/profile_picture/bot_badge";
import { UserAvatar } from "@/components/profile_picture/user_avatar";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { getFullName } from "@/model/people/user_utils";
import { getCurrentUserId } from "@/selectors/common";
import { getExternalContactUserArr } from "@/selectors/contacts";
import { getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

/** Somebody to choose: a stored profile, or else one of the outside contacts. */
export function UserListRow<Item extends ListItem>({
  id = "",
  item,
  onPress,
  ...choice
}: ListRowProps<Item>) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const user = useSelector((state: StoreState) => getUser(state, id) ?? getExternalContactUserArr(state, id));
  const isMyUser = useSelector(getCurrentUserId) === id;
  if (!user) {
    return null;
  }
  const fullName = getFullName(user);
  const isBot = user.is_bot === true;
  return (
    <CustomListRow
      {...choice}
      accessibilityLabel={fullName || user.username}
      onPress={onPress && (() => onPress(id, item))}
    >
      <UserAvatar userId={id} size={32} />
      <View style={styles.texts}>
        {(isMyUser || isBot) && (
          <View style={styles.marks}>
            {isMyUser && (
              <LocalizedText id="mobile.user_list.you" defaultMessage="(You)" style={styles.text} />
            )}
            <BotBadge show={isBot} theme={theme} />
          </View>
        )}
        {fullName !== "" && (
          <Text numberOfLines={1} style={styles.text}>
            {fullName}
          </Text>
        )}
        {user.delete_at > 0 && (
          <LocalizedText
            id="mobile.user_list.deactivated"
            defaultMessage="Deactivated"
            style={styles.deactivated}
          />
        )}
      </View>
    </CustomListRow>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  texts: { flex: 1, marginLeft: 10 },
  marks: { flexDirection: "row", alignItems: "center" },
  text: { fontSize: 15, color: centerChannelColor },
  deactivated: { fontSize: 12, color: fadeText(centerChannelColor) },
}));
