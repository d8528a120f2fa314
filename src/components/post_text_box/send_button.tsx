/*
 * Fades and scales the send button in when the text can be sent, and out again when it can't. It
 * follows the live text through isSendable, so the row around it needn't render for each
 * character. While a message waits to be sent the button stays visible, but pale and without
 * effect.
 */
import { useDeferredValue } from "react";
import { Pressable, View } from "react-native";
import { PaperPlaneIcon } from "@/components/drawings";
import type { Sending } from "@/components/post_text_box/use_sending";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { MotionView } from "@/platform/views/motion_view";
import type { LiveText } from "@/utils/live_text";
import { useLivePart } from "@/utils/live_value";

/**
 * In milliseconds.
 */
const FADE_DURATION = 100;

interface SendButtonProps {
  text: LiveText;
  sending: Sending;
}

/** Shows once there is something to send. */
export function SendButton({ text, sending: { isSendable, isWaiting, send } }: SendButtonProps) {
  const { formatMessage } = useFormatter();
  const theme = useTheme();
  const styles = getStyles(theme);
  // The character that makes it show comes first.
  const canSend = useDeferredValue(useLivePart(text, isSendable));
  // Shown and usable are two things. Sendable text gives a full button; waiting without sendable
  // text gives a pale one that can't be pressed; with neither it shrinks to nothing. It stays
  // mounted even then, so that the change can be animated.
  const isShown = canSend || isWaiting;
  return (
    <MotionView
      pose={{ opacity: isShown ? 1 : 0, scale: isShown ? 1 : 0 }}
      duration={FADE_DURATION}
      aria-hidden={!isShown}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={formatMessage({ id: "mobile.post_textbox.send", defaultMessage: "Send" })}
        disabled={!canSend}
        onPress={send}
        style={[styles.button, !canSend && styles.idle]}
      >
        {({ pressed }) => (
          <View style={[styles.circle, !canSend && styles.disabled, pressed && styles.pressed]}>
            <PaperPlaneIcon width={15} height={13} color={theme.buttonColor} />
          </View>
        )}
      </Pressable>
    </MotionView>
  );
}

/**
 * The button is larger than the circle drawn in it, 40 by 44 around 28, which gives the finger
 * more room than the eye sees.
 */
const getStyles = makeStyleSheetFromTheme(({ buttonBg }) => ({
  button: { width: 40, height: 44, borderRadius: 22, alignItems: "center", justifyContent: "center" },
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
