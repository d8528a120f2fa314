/*
 * Draws one section of a suggestion list: its title, if there is one, and the rows between two
 * scroll offsets. Which rows these are follows from the section's top, the title's height and a
 * fixed pitch, so the styles must draw exactly the heights that `placeSections` reckons with. The
 * group takes its full height at once and a spacer stands for the rows skipped above, which keeps
 * scroll offsets the same whatever is drawn.
 */
import { ActivityIndicator, Pressable, View } from "react-native";
import {
  getPitch,
  getTitleHeight,
  LINE_HEIGHT,
  type PlacedSection,
  type Suggestion,
  TITLE_HEIGHT,
} from "@/components/autocomplete/suggestion_section";
import { LocalizedText } from "@/components/localized_text";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { getOptionProps } from "@/platform/views/options_view";

interface SuggestionGroupProps {
  section: PlacedSection;
  /** The part of the list in which rows are drawn. */
  from: number;
  to: number;
  /** Both counted through all sections. */
  selectedPlace: number;
  count: number;
  /**
   * Has to give the same id that the list names as the selected one, or the two no longer point to
   * the same row.
   */
  getOptionId: (suggestion: Suggestion) => string;
  onChoose: (suggestion: Suggestion) => void;
}

/** A section of a list of suggestions. */
export function SuggestionGroup({
  section,
  from,
  to,
  selectedPlace,
  count,
  getOptionId,
  onChoose,
}: SuggestionGroupProps) {
  const { formatMessage } = useFormatter();
  const styles = getStyles(useTheme());
  const { title, ids, top, height, firstPlace } = section;
  const pitch = getPitch(section);
  // Turns an offset in the list into a row number with a fraction. With top 0, a title of 26 and a
  // pitch of 45, offset 206 gives 4. Offsets above the first row give 0, and numbers past the end
  // are harmless to `slice`. Rounding down for `from` and up for `to` keeps rows that are partly
  // inside.
  const toIndex = (offset: number) => Math.max(0, (offset - top - getTitleHeight(section)) / pitch);
  const firstDrawn = Math.floor(toIndex(from));
  return (
    <View role="group" accessibilityLabel={title && formatMessage(title)} style={{ height }}>
      {title && (
        <View aria-hidden style={styles.title}>
          <LocalizedText {...title} style={styles.titleText} />
          {section.isLoading && <ActivityIndicator size="small" />}
        </View>
      )}
      {firstDrawn > 0 && <View style={{ height: firstDrawn * pitch }} />}
      {ids.slice(firstDrawn, Math.ceil(toIndex(to))).map((id, index) => {
        const suggestion = { section, id };
        // The index counts from the first drawn row, so the skipped ones are added: with 3 rows in
        // earlier sections and 2 skipped here, index 1 is place 6.
        const place = firstPlace + firstDrawn + index;
        const isSelected = place === selectedPlace;
        // With nothing selected the place is -1, and the first row of the whole list becomes the
        // reachable one instead.
        const isReachable = place === Math.max(selectedPlace, 0);
        return (
          <Pressable
            key={id}
            {...getOptionProps({ id: getOptionId(suggestion), isSelected, isReachable, place, count })}
            onPress={() => onChoose(suggestion)}
            style={({ pressed }) => [
              styles.row,
              { height: pitch },
              place > firstPlace && styles.line,
              isSelected && styles.selected,
              pressed && styles.pressed,
            ]}
          >
            {section.renderRow(id)}
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * Every row has the border, transparent on the first, so that all are equally high. The border
 * lies within the pitch and leaves `rowHeight` for the content.
 */
const getStyles = makeStyleSheetFromTheme(({ buttonBg, centerChannelColor }) => ({
  title: {
    height: TITLE_HEIGHT,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: 12,
    borderTopWidth: 1,
    borderTopColor: changeOpacity(centerChannelColor, 0.2),
    backgroundColor: changeOpacity(centerChannelColor, 0.1),
  },
  titleText: { fontSize: 12, color: fadeText(centerChannelColor) },
  row: {
    flexDirection: "row",
    alignItems: "center",
    paddingHorizontal: 12,
    borderTopWidth: LINE_HEIGHT,
    borderTopColor: "transparent",
  },
  line: { borderTopColor: changeOpacity(centerChannelColor, 0.2) },
  selected: { backgroundColor: changeOpacity(buttonBg, 0.2) },
  pressed: { opacity: 0.6 },
}));
