import { StyleSheet, Text } from "react-native";
import { type AlertButton, alerts, closeAlert } from "@/components/alert_host/alert";
import { Dialog } from "@/components/dialog/dialog";
import { useLastDefined } from "@/components/use_last_defined";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { useLiveValue } from "@/utils/live_value";

/**
 * Draws the alerts, one after the other. It stands beside the screens, so that it outlives them. While the app is
 * locked, only what is urgent shows.
 */
export function AlertHost({ isLocked }: { isLocked: boolean }) {
  const { formatMessage } = useFormatter();
  const [first] = useLiveValue(alerts);
  const current = isLocked && !first?.isUrgent ? undefined : first;
  const [shown] = useLastDefined(current);
  const { centerChannelColor } = useTheme();
  if (!shown) {
    return null;
  }
  const { id, buttons, cancelable, isClosedByBack } = shown;
  const title = formatMessage(shown.title);
  const message = `${formatMessage(shown.message)}\n\n${shown.written}`.trim();
  const ok: AlertButton = { text: { id: "mobile.post_textbox.empty.ok" } };
  const close = () => closeAlert(id);
  return (
    <Dialog
      key={id}
      isOpen={current !== undefined}
      role="alertdialog"
      title={title}
      label={title || message}
      actions={(buttons.length > 0 ? buttons : [ok]).map(({ text, style, onPress }) => ({
        text: formatMessage(text),
        isDestructive: style === "destructive",
        onPress: () => {
          close();
          onPress?.();
        },
      }))}
      onBack={isClosedByBack ? close : undefined}
      // A second tap on what has led here would close a question at once.
      onPressOutside={cancelable ? close : undefined}
    >
      {message !== "" && <Text style={[styles.message, { color: centerChannelColor }]}>{message}</Text>}
    </Dialog>
  );
}

const styles = StyleSheet.create({ message: { fontSize: 15, lineHeight: 22, marginBottom: 8 } });
