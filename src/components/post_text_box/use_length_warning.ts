/*
 * Compares the trimmed text with the server's limit at each change and raises an alert while it is
 * longer.
 */
import { Alert, alerts } from "@/components/alert_host/alert";
import { useSelector } from "@/components/store_hooks";
import { getMaxMessageLength } from "@/selectors/general";
import { type LiveText, useTextChange } from "@/utils/live_text";

/** Says so when the text becomes longer than the server takes. */
export function useLengthWarning(text: LiveText): void {
  const maxLength = useSelector(getMaxMessageLength);
  useTextChange(text, (written) => {
    const { length: count } = written.trim();
    // Spaces around the text don't count, and a text of exactly the limit passes. While an alert
    // is open, further keys add no second one.
    if (count > maxLength && alerts.get().length === 0) {
      Alert.alert(
        { id: "mobile.message_length.title", defaultMessage: "Message Length" },
        {
          id: "mobile.message_length.message",
          defaultMessage: "Your current message is too long. Current character count: {max}/{count}",
          values: { max: maxLength, count },
        },
      );
    }
  });
}
