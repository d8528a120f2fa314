/*
 * Fills its parent with a cloud, a heading and an explanation, centred, for use where content
 * could not be loaded. The texts default to those of a lost connection, and a button to try again
 * appears if the caller passes a way to do so.
 */
import { View } from "react-native";
import { CONNECTION_FAULT } from "@/components/alert_host/error_alerts";
import { CloudIcon } from "@/components/drawings";
import { LocalizedText } from "@/components/localized_text";
import { TextButton } from "@/components/text_button";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import type { MessageDescriptor } from "@/i18n/message";

interface FailedNetworkActionProps {
  /** Without it there is no button. */
  onRetry?: () => void;
  /**
   * Title and description are replaced independently: whoever gives only a title still gets the
   * description of a connection fault. The defaults stand in for undefined, not for null.
   */
  errorTitle?: MessageDescriptor;
  errorDescription?: MessageDescriptor;
}

/**
 * A message descriptor and not a finished text, because LocalizedText takes the id and the default
 * message as props.
 */
const NO_CONNECTION = { id: "mobile.failed_network_action.title", defaultMessage: "No internet connection" };

/** Takes the place of what could not be loaded. */
export function FailedNetworkAction({
  onRetry,
  errorTitle = NO_CONNECTION,
  errorDescription = CONNECTION_FAULT,
}: FailedNetworkActionProps) {
  const theme = useTheme();
  const styles = getStyles(theme);
  return (
    <View style={styles.page}>
      <CloudIcon width={76} height={76} color={changeOpacity(theme.centerChannelColor, 0.15)} />
      <LocalizedText {...errorTitle} role="heading" aria-level={2} style={styles.title} />
      <LocalizedText {...errorDescription} style={styles.description} />
      {onRetry && (
        <TextButton
          id="mobile.failed_network_action.retry"
          defaultMessage="Try Again"
          onPress={onRetry}
          style={styles.button}
          textStyle={styles.buttonText}
        />
      )}
    </View>
  );
}

/**
 * The page takes the free height of its parent through flex 1; in a parent without a height of its
 * own there is nothing to centre within.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  page: { flex: 1, alignItems: "center", justifyContent: "center", paddingHorizontal: 15 },
  title: {
    marginBottom: 15,
    fontSize: 20,
    fontWeight: "600",
    textAlign: "center",
    color: changeOpacity(centerChannelColor, 0.8),
  },
  description: { fontSize: 17, textAlign: "center", color: fadeText(centerChannelColor) },
  button: { marginTop: 30, paddingHorizontal: 15 },
  buttonText: { fontSize: 16, fontWeight: "600", color: fadeText(centerChannelColor) },
}));
