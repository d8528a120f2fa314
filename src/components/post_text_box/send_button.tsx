import { Pressable, View } from "react-native";
import { PaperPlaneIcon } from "@/components/post_text_box/paper_plane_icon";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useFormatter } from "@/i18n/formatter_context";
import type { ThemeRecord } from "@/model/types/preferences";

interface SendButtonProps {
  handleSendMessage: () => void;
  disabled: boolean;
  theme: ThemeRecord;
}

export function SendButton({ handleSendMessage, disabled, theme }: SendButtonProps) {
  const { formatMessage } = useFormatter();
  const styles = getStyles(theme);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={formatMessage({ id: "mobile.post_textbox.send", defaultMessage: "Send" })}
      disabled={disabled}
      onPress={handleSendMessage}
      style={[styles.button, disabled && styles.idle]}
    >
      {({ pressed }) => (
        <View style={[styles.circle, disabled && styles.disabled, pressed && styles.pressed]}>
          <PaperPlaneIcon width={15} height={13} color={theme.buttonColor} />
        </View>
      )}
    </Pressable>
  );
}

const getStyles = makeStyleSheetFromTheme(({ buttonBg }) => ({
  button: { width: 40, height: 44, alignItems: "center", justifyContent: "center" },
  /** What lies behind gets the tap: a disabled button would take the focus from the text field. */
  idle: { pointerEvents: "none" },
  circle: {
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: buttonBg,
  },
  disabled: { backgroundColor: changeOpacity(buttonBg, 0.3) },
  pressed: { opacity: 0.6 },
}));
