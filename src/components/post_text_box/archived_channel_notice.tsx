import { Pressable, View } from "react-native";
import { useDispatch, useSelector } from "react-redux";
import { selectPenultimateChannel } from "@/actions/channels/channel_view";
import { LocalizedText } from "@/components/localized_text";
import { TranslatedMarkdownText } from "@/components/markdown/translated_markdown_text";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { getCurrentTeamId } from "@/selectors/common";
import type { Dispatch } from "@/state/types/actions";

/** Takes the place of the composer in a channel that has been archived. */
export function ArchivedChannelNotice({ onCloseChannel }: { onCloseChannel?: () => void }) {
  const styles = getStyles(useTheme());
  const dispatch = useDispatch<Dispatch>();
  const teamId = useSelector(getCurrentTeamId);
  const close = () => {
    void dispatch(selectPenultimateChannel(teamId));
    onCloseChannel?.();
  };
  return (
    <View style={styles.notice}>
      <TranslatedMarkdownText
        id="archivedChannelMessage"
        defaultMessage="You are viewing an **archived channel**. New messages cannot be posted."
        style={styles.message}
      />
      <Pressable
        accessibilityRole="button"
        onPress={close}
        style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      >
        <LocalizedText
          id="center_panel.archived.closeChannel"
          defaultMessage="Close Channel"
          style={styles.buttonText}
        />
      </Pressable>
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, buttonBg }) => ({
  notice: {
    padding: 12,
    gap: 12,
    borderTopWidth: 1,
    borderTopColor: changeOpacity(centerChannelColor, 0.2),
  },
  message: {
    fontSize: 15,
    lineHeight: 22,
    textAlign: "center",
    color: changeOpacity(centerChannelColor, 0.8),
  },
  button: {
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 4,
    backgroundColor: buttonBg,
  },
  pressed: { opacity: 0.75 },
  buttonText: { fontSize: 15, fontWeight: "bold", color: "white" },
}));
