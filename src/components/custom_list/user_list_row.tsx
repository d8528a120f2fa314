/*
 * Draws one person in a list, with avatar, name and the marks for oneself, a bot or a deactivated
 * account. The row finds the person in the store by `id`, so it follows changes there whatever
 * `item` holds. `item` is merely handed back with the id when the row is pressed, and the
 * remaining props go to the row's frame as they came.
 */
import { Text, View } from "react-native";
import type { ListRowProps } from "@/components/custom_list/custom_list";
import { CustomListRow } from "@/components/custom_list/custom_list_row";
import type { ListItem } from "@/components/custom_list/list_item";
import { LocalizedText } from "@/components/localized_text";
import { BotBadge } from "@/components/profile_picture/bot_badge";
import { SpokenStatusOf } from "@/components/profile_picture/spoken_status";
import { UserAvatar } from "@/components/profile_picture/user_avatar";
import { useSelector } from "@/components/store_hooks";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { displayUsername } from "@/model/people/user_utils";
import { getCurrentUserId } from "@/selectors/common";
import { getExternalContactUserArr } from "@/selectors/contacts";
import { getUser } from "@/selectors/users";

/** Somebody to choose: a stored profile, or else one of the outside contacts. */
export function UserListRow<Item extends ListItem>({
  id = "",
  item,
  onPress,
  ...choice
}: ListRowProps<Item>) {
  const theme = useTheme();
  const styles = getStyles(theme);
  // The outside contacts are consulted only when no stored profile is found, so a profile wins if
  // both exist.
  const user = useSelector((state) => getUser(state, id) ?? getExternalContactUserArr(state, id));
  const isMyUser = useSelector(getCurrentUserId) === id;
  // Somebody found in neither place gets no row, though the item stays in the list, and the row
  // appears once the store has the person. This check has to follow the hooks above, which must
  // run on each render.
  if (!user) {
    return null;
  }
  // The sections of `createProfilesSections` take their letter from this same function, so a
  // person shown as "anna" stands under "A".
  const name = displayUsername(user);
  return (
    <CustomListRow {...choice} onPress={onPress && (() => onPress(id, item))}>
      <UserAvatar userId={id} size={32} />
      <View style={styles.texts}>
        <View style={styles.title}>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          <SpokenStatusOf userId={id} />
          {isMyUser && <LocalizedText id="mobile.user_list.you" defaultMessage="(You)" style={styles.you} />}
          <BotBadge show={user.is_bot === true} theme={theme} />
        </View>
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

/**
 * The name alone may shrink, so a long one is cut to its single line while "(You)" and the badge
 * keep their room.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  texts: { flex: 1, marginLeft: 10 },
  title: { flexDirection: "row", alignItems: "center" },
  name: { flexShrink: 1, fontSize: 15, color: centerChannelColor },
  you: { marginLeft: 6, fontSize: 15, color: fadeText(centerChannelColor) },
  deactivated: { fontSize: 12, color: fadeText(centerChannelColor) },
}));
