import { ActivityIndicator, type ActivityIndicatorProps } from "react-native";
import { useFormatter } from "@/i18n/formatter_context";

export const LOADING = { id: "mobile.loading", defaultMessage: "Loading" };

/** Tells also those who can't see it turn that something is on its way. */
export function Spinner(props: ActivityIndicatorProps) {
  const { formatMessage } = useFormatter();
  return <ActivityIndicator accessibilityLabel={formatMessage(LOADING)} {...props} />;
}
