/*
 * Tells the reader of an archived channel that nothing can be posted, and offers a button to leave
 * it. Pressing the button dispatches the change to another channel for the current team and then
 * tells the owner through the optional callback. The colours come from the theme, apart from the
 * white of the button's text.
 */
import { View } from "react-native";
import { selectPenultimateChannel } from "@/actions/channels/channel_view";
import { TranslatedMarkdownText } from "@/components/markdown/translated_markdown_text";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { TextButton } from "@/components/text_button";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { getCurrentTeamId } from "@/selectors/common";

/** Takes the place of the composer in a channel that has been archived. */
export function ArchivedChannelNotice({ onCloseChannel }: { onCloseChannel?: () => void }) {
  const styles = getStyles(useTheme());
  const dispatch = useDispatch();
  const teamId = useSelector(getCurrentTeamId);
  const close = () => {
    // The promise isn't awaited: the callback below runs without waiting for asynchronous work of
    // the action, so it can't rely on the other channel being loaded.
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
      <TextButton
        id="center_panel.archived.closeChannel"
        defaultMessage="Close Channel"
        onPress={close}
        style={styles.button}
        textStyle={styles.buttonText}
      />
    </View>
  );
}

/**
 * One theme colour at two strengths serves the border, 0.2, and the message, 0.8, so both follow a
 * change of theme.
 */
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
  button: { minHeight: 40, borderRadius: 4, backgroundColor: buttonBg },
  buttonText: { fontSize: 15, fontWeight: "bold", color: "white" },
}));
