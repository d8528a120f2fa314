/*
 * Draws the sheet held in openSheet over the window. A row, the veil and the back key all end in
 * the same select, which empties that shared value and then reports an index. The sheet is drawn
 * on from its last value while it slides out, and the veil calls forget on coming to rest.
 */
import { Pressable, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { openSheet } from "@/components/options_sheet/options_sheet";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useLastDefined } from "@/components/use_last_defined";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { MotionView } from "@/platform/views/motion_view";
import { WindowLayer } from "@/platform/views/window_layer";
import { useLiveValue } from "@/utils/live_value";

/**
 * Fixed, so that the way out of the window can be reckoned before anything is laid out.
 */
const ROW_HEIGHT = 52;

/** Draws the options sheet beside the screens. */
export function OptionsSheetHost() {
  const current = useLiveValue(openSheet);
  const [sheet, forget] = useLastDefined(current);
  const styles = getStyles(useTheme());
  const { formatMessage } = useFormatter();
  const { bottom } = useSafeAreaInsets();
  if (!sheet) {
    return null;
  }
  // Asks the live value, not the remembered sheet, so the way out begins with the render in which
  // the value is emptied.
  const isOpen = current !== undefined;
  const { cancelIndex, onSelect } = sheet;
  // The texts are the keys of the rows, so no two options of a sheet may read the same.
  const options = sheet.options.map((option) => formatMessage(option));
  const select = (index: number) => {
    // Emptied before the report: if onSelect opens another sheet, that one stays.
    openSheet.set(undefined);
    onSelect(index);
  };
  // Reported like a choice, so the caller has to compare the index with its own cancelIndex.
  const cancel = () => select(cancelIndex);
  // One row more than there are covers the padding of 16. Three options with an inset of 34 give 4
  // * 52 + 34 = 242, while the sheet is 3 * 52 + 16 + 34 = 206 high.
  const below = { translateY: (options.length + 1) * ROW_HEIGHT + bottom };
  return (
    <WindowLayer label={options.filter((_, index) => index !== cancelIndex).join(", ")} onBack={cancel}>
      <MotionView
        style={styles.veil}
        pose={isOpen ? {} : { opacity: 0 }}
        from={{ opacity: 0 }}
        onRest={forget}
      >
        <Pressable style={StyleSheet.absoluteFill} onPress={cancel} tabIndex={-1} aria-hidden />
      </MotionView>
      <MotionView style={styles.sheet} pose={isOpen ? {} : below} from={below}>
        <View style={{ paddingVertical: 8, paddingBottom: 8 + bottom }}>
          {options.map((text, index) => (
            <Touchable
              key={text}
              onPress={() => select(index)}
              style={styles.row}
              pressedStyle={styles.pressed}
            >
              <Text numberOfLines={2} style={[styles.text, index === cancelIndex && styles.cancel]}>
                {text}
              </Text>
            </Touchable>
          ))}
        </View>
      </MotionView>
    </WindowLayer>
  );
}

/**
 * The automatic top margin pushes the sheet to the bottom, and those at the sides centre it in a
 * window wider than 560.
 */
const getStyles = makeStyleSheetFromTheme((theme) => ({
  veil: { position: "absolute", inset: 0, backgroundColor: "rgba(0, 0, 0, 0.5)" },
  sheet: {
    width: "100%",
    maxWidth: 560,
    marginTop: "auto",
    marginHorizontal: "auto",
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    backgroundColor: theme.centerChannelBg,
  },
  row: { height: ROW_HEIGHT, paddingHorizontal: 24, justifyContent: "center" },
  pressed: { backgroundColor: changeOpacity(theme.centerChannelColor, 0.08) },
  text: { fontSize: 16, color: theme.centerChannelColor },
  cancel: { color: changeOpacity(theme.centerChannelColor, 0.8) },
}));
