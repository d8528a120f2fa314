/*
 * Lists the names that match a term, and hands the pressed name to the parent. The selector yields
 * a search function and not a list, so the term can stay a prop and need not be in the store.
 */
import { CustomList } from "@/components/custom_list/custom_list";
import { NoRows } from "@/components/custom_list/no_rows";
import { NamedEmoji } from "@/components/emoji_image/named_emoji";
import { useSelector } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { getEmojiSearch } from "@/selectors/emoji_search";

interface FoundEmojisProps {
  term: string;
  onEmojiPress: (emojiName: string) => void;
}

/**
 * Used for the list's rowHeight as well as for the style of a row. The two have to agree, or the
 * list would reckon with rows of another height than those it shows.
 */
const ROW_HEIGHT = 40;

/** The emoji whose names are like the term. */
export function FoundEmojis({ term, onEmojiPress }: FoundEmojisProps) {
  const styles = getStyles(useTheme());
  const search = useSelector(getEmojiSearch);
  return (
    <CustomList
      data={search(term)}
      term={term}
      rowHeight={ROW_HEIGHT}
      shouldRenderSeparator={false}
      renderItem={({ item: name }) => (
        <Touchable onPress={() => onEmojiPress(name)} style={styles.row} pressedStyle={styles.pressed}>
          <NamedEmoji name={name} />
        </Touchable>
      )}
      noResults={<NoRows />}
    />
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  row: { flexDirection: "row", alignItems: "center", height: ROW_HEIGHT, paddingHorizontal: 15 },
  pressed: { backgroundColor: changeOpacity(centerChannelColor, 0.08) },
}));
