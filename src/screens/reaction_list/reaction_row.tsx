/*
 * Draws one line of the reaction list: the avatar, the names and the emoji. It is given ids only
 * and reads the user from the store itself, so a row that began as nothing fills in when the
 * profile arrives, without help from the list. Pressing the avatar opens the profile; the rest of
 * the line doesn't react to touch.
 */
import { Text, View } from "react-native";
import { EmojiImage } from "@/components/emoji_image/emoji_image";
import { useScreen } from "@/components/navigator/use_screen";
import { UserAvatar } from "@/components/profile_picture/user_avatar";
import { showUserProfile } from "@/components/show_user_profile";
import { useSelector } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { displayUsername } from "@/model/people/user_utils";
import { textRun } from "@/platform/views/text_run";
import { getUser } from "@/selectors/users";
import { useTapGuard } from "@/utils/tap_guard";
import { toName } from "@/utils/visible_text";

interface ReactionRowProps {
  emojiName: string;
  userId: string;
}

/** Somebody who has reacted. Nothing while we don't know who that is. */
export function ReactionRow({ emojiName, userId }: ReactionRowProps) {
  const formatter = useFormatter();
  const { push } = useScreen();
  // The two sides take 13% each and the names 74%, which makes 100%, so avatars and emojis stand
  // in columns however long a name is.
  const styles = getStyles(useTheme());
  const user = useSelector((state) => getUser(state, userId));
  const showProfile = useTapGuard(() => showUserProfile(userId, push));
  // This return has to stay below the hooks, which React needs in the same order at each render,
  // with or without a user.
  if (!user) {
    return null;
  }
  // Serves both the visible text and the spoken label, since an avatar alone would tell a screen
  // reader nothing about whose profile it opens.
  const name = toName(displayUsername(user));
  return (
    <View style={styles.row}>
      <Touchable
        label={`${formatter.formatMessage({ id: "mobile.routes.user_profile" })}: ${name}`}
        onPress={showProfile}
        style={styles.side}
        pressedStyle={{ opacity: 0.5 }}
      >
        <UserAvatar userId={userId} size={24} showStatus={false} />
      </Touchable>
      <Text numberOfLines={1} style={styles.names}>
        {textRun(`@${user.username}  `)}
        <Text style={styles.name}>{name}</Text>
      </Text>
      <View style={styles.side}>
        <EmojiImage emojiName={emojiName} size={24} />
      </View>
    </View>
  );
}

/** The panel is white, whatever the theme. */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  row: {
    flexDirection: "row",
    alignItems: "center",
    height: 46,
    borderBottomWidth: 1,
    borderColor: changeOpacity(centerChannelColor, 0.2),
  },
  side: { width: "13%", height: 45, alignItems: "center", justifyContent: "center" },
  names: { width: "74%", fontSize: 14, color: "black" },
  name: { color: "rgba(0, 0, 0, 0.6)" },
}));
