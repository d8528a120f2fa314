/*
 * Shows one option as a row of up to two lines and reports a tap with the option's value as the
 * id, followed by the whole option.
 */
import { Text } from "react-native";
import type { ListRowProps } from "@/components/custom_list/custom_list";
import { CustomListRow } from "@/components/custom_list/custom_list_row";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import type { ChoiceOption } from "@/model/types/integrations";
import { toName } from "@/utils/visible_text";

/** One of the options that an integration offers. */
export function SelectorOptionRow({ item, onPress, ...choice }: ListRowProps<ChoiceOption>) {
  const styles = getStyles(useTheme());
  const text = toName(item.text);
  // Without an onPress the row is given none either, rather than a function that would fail when
  // tapped.
  return (
    <CustomListRow
      {...choice}
      accessibilityLabel={text}
      onPress={onPress && (() => onPress(item.value, item))}
    >
      <Text numberOfLines={2} style={styles.text}>
        {text}
      </Text>
    </CustomListRow>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  text: { flex: 1, fontSize: 15, color: centerChannelColor },
}));
