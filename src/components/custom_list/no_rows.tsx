/*
 * Shows a centred message in the theme's faded text colour, for use where a list would otherwise
 * be blank.
 */
import { View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import type { MessageDescriptor } from "@/i18n/message";

/**
 * A `text` from the caller replaces this descriptor as a whole, so its id and default message are
 * not mixed with these.
 */
const NO_RESULTS = { id: "mobile.custom_list.no_results", defaultMessage: "No Results" };

/** Takes the place of the rows of a list that has none. */
export function NoRows({ text = NO_RESULTS }: { text?: MessageDescriptor }) {
  const styles = getStyles(useTheme());
  return (
    <View style={styles.place}>
      <LocalizedText {...text} style={styles.text} />
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  place: { alignItems: "center", marginTop: 40, paddingHorizontal: 15 },
  text: { fontSize: 26, textAlign: "center", color: fadeText(centerChannelColor) },
}));
