/*
 * Draws a notice laid out like a post, with the app's logo as the picture and the system as the
 * author. It takes no props and checks nothing itself, so whoever renders it decides when a root
 * counts as deleted.
 */
import { View } from "react-native";
import { AppLogo } from "@/components/app_logo";
import { LocalizedText } from "@/components/localized_text";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { ViewTypes } from "@/model/constants/view";

/**
 * Used for both sides of the logo, which gives it the room of a profile picture.
 */
const { PROFILE_PICTURE_SIZE } = ViewTypes;

/** Takes the place of the post that the replies answer. */
export function ThreadDeletedRootNotice() {
  const theme = useTheme();
  const styles = getStyles(theme);
  return (
    <View style={styles.row}>
      <AppLogo width={PROFILE_PICTURE_SIZE} height={PROFILE_PICTURE_SIZE} color={theme.centerChannelColor} />
      <View style={styles.content}>
        <LocalizedText id="post_info.system" defaultMessage="System" style={styles.name} />
        <LocalizedText
          id="rhs_thread.rootPostDeletedMessage.body"
          defaultMessage="Part of this thread has been deleted due to a data retention policy. You can no longer reply to this thread."
          style={styles.message}
        />
      </View>
    </View>
  );
}

/**
 * The flex of the content confines the text to the width beside the logo, so that the long message
 * wraps.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  row: { flexDirection: "row", padding: 12, gap: 12 },
  content: { flex: 1 },
  name: { fontSize: 15, fontWeight: "600", color: centerChannelColor },
  message: { fontSize: 15, lineHeight: 20, color: centerChannelColor, opacity: 0.8 },
}));
