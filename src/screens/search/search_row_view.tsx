/*
 * Draws the rows of the search list, choosing the layout by the kind of the row. The rows carry
 * all they show except for posts, which are looked up by their id further down. Nothing is kept
 * here: presses go back to the screen through callbacks that receive the whole modifier or the
 * whole recent search. Lines between rows are drawn by the rows themselves, as the list has no
 * separators.
 */
import { Text, View } from "react-native";
import { FoundPostRow } from "@/components/found_posts/found_post_row";
import { Loading } from "@/components/loading";
import { LocalizedText } from "@/components/localized_text";
import { PostListRetry } from "@/components/post_list/post_list_retry";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import type { RecentSearchTerm } from "@/model/types/search";
import type { SearchModifier } from "@/screens/search/search_modifiers";
import type { SearchRow } from "@/screens/search/search_rows";
import { useTapGuard } from "@/utils/tap_guard";

/**
 * The callbacks are passed for any row, though a row uses only those of its kind: a title or a
 * found post uses none of them.
 */
interface SearchRowViewProps {
  row: SearchRow;
  onModifierPress: (modifier: SearchModifier) => void;
  onRecentPress: (search: RecentSearchTerm) => void;
  onRecentRemove: (search: RecentSearchTerm) => void;
  onRetry: () => void;
}

/** Any row of the search screen. */
export function SearchRowView(props: SearchRowViewProps) {
  const styles = getStyles(useTheme());
  const { row } = props;
  // Checking the kind is what lets TypeScript see the other fields of a row. A new kind of row
  // needs a case here, or it would draw nothing.
  switch (row.kind) {
    case "title":
      return (
        <View style={styles.titleBand}>
          <LocalizedText {...row.title} role="heading" aria-level={2} style={styles.title} />
        </View>
      );
    // The gap belongs to the row under it. The first row of a group has none, so three hints have
    // two lines between them and none at the top.
    case "modifier":
      return (
        <>
          {!row.isFirst && <Gap />}
          <SearchModifierRow modifier={row.modifier} onPress={props.onModifierPress} />
        </>
      );
    // Counted apart from the hints: the first recent search comes right after its title band and
    // needs no line either.
    case "recent":
      return (
        <>
          {!row.isFirst && <Gap />}
          <RecentSearchRow
            search={row.search}
            onPress={props.onRecentPress}
            onRemove={props.onRecentRemove}
          />
        </>
      );
    // The key of such a row is the id itself, of a post or of the line for a day, so it must not
    // be given a prefix as the keys of hints and recent searches are.
    case "found":
      return <FoundPostRow id={row.key} />;
    // The three texts exclude one another, so exactly one of these parts is drawn. A retry
    // searches for the text now in the field.
    case "notice":
      return (
        <View style={styles.notice}>
          {row.notice === "searching" && <Loading />}
          {row.notice === "failure" && <PostListRetry retry={props.onRetry} />}
          {row.notice === "no results" && (
            <LocalizedText
              id="mobile.search.no_results"
              defaultMessage="No Results Found"
              style={styles.noResults}
            />
          )}
        </View>
      );
  }
}

/**
 * The line is 1 high in the middle of a gap of 3, which leaves 1 free above and below it. When a
 * row is pressed, its colour therefore stops short of the line.
 */
function Gap() {
  const styles = getStyles(useTheme());
  return (
    <View style={styles.gap}>
      <View style={styles.line} />
    </View>
  );
}

interface SearchModifierRowProps {
  modifier: SearchModifier;
  onPress: (modifier: SearchModifier) => void;
}

function SearchModifierRow({ modifier, onPress }: SearchModifierRowProps) {
  const { formatMessage } = useFormatter();
  const styles = getStyles(useTheme());
  // The placeholder is for the eye only. "from:" is shown as "from:username" and "on:" as "on:
  // YYYY-MM-DD", but a press hands over the modifier, of which just the value goes into the field.
  const { value, argument, description } = modifier;
  // The guard wraps the callback and not the closure below, so the modifier is passed on as its
  // argument.
  const press = useTapGuard(onPress);
  return (
    <Touchable onPress={() => press(modifier)} style={styles.modifier} pressedStyle={styles.pressed}>
      <View style={styles.modifierLine}>
        <VectorIcon type="fontawesome" name="plus-square-o" size={16} style={styles.faded} />
        <Text style={styles.text}>{value + (argument ? formatMessage(argument) : " YYYY-MM-DD")}</Text>
      </View>
      <LocalizedText {...description} style={styles.description} />
    </Touchable>
  );
}

interface RecentSearchRowProps {
  search: RecentSearchTerm;
  onPress: (search: RecentSearchTerm) => void;
  onRemove: (search: RecentSearchTerm) => void;
}

/**
 * Searching again and removing are two touchables side by side, not one inside the other, so a
 * press on the icon can't also start the search.
 */
function RecentSearchRow({ search, onPress, onRemove }: RecentSearchRowProps) {
  const { formatMessage } = useFormatter();
  const styles = getStyles(useTheme());
  const press = useTapGuard(onPress);
  // The same object that came in has to go out again: forgetting a search compares by identity,
  // and a copy with equal terms would stay in the list.
  const remove = useTapGuard(onRemove);
  // The button is only an icon. The terms are added to its label because several such buttons
  // stand below one another and would otherwise all sound alike.
  const removeLabel = formatMessage({ id: "channel_members_modal.remove", defaultMessage: "Remove" });
  return (
    <View style={styles.recent}>
      <Touchable onPress={() => press(search)} style={styles.terms} pressedStyle={styles.pressed}>
        <Text numberOfLines={1} style={styles.text}>
          {search.terms}
        </Text>
      </Touchable>
      <Touchable
        label={`${removeLabel}: ${search.terms}`}
        onPress={() => remove(search)}
        style={styles.remove}
        pressedStyle={styles.pressed}
      >
        <VectorIcon type="ion" name="ios-close-circle-outline" size={20} style={styles.removeIcon} />
      </Touchable>
    </View>
  );
}

/**
 * Hints have a least height and can grow when their description wraps or the font is large. Recent
 * searches are fixed at 42, which suits their single line of text; the terms take the width that
 * the 50 of the remove button leaves.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, sidebarTextHoverBg }) => {
  const faded = fadeText(centerChannelColor);
  return {
    titleBand: {
      height: 20,
      justifyContent: "center",
      paddingHorizontal: 15,
      backgroundColor: changeOpacity(centerChannelColor, 0.07),
    },
    title: { fontSize: 12, fontWeight: "600", color: centerChannelColor },
    gap: { height: 3, justifyContent: "center" },
    line: { height: 1, backgroundColor: changeOpacity(centerChannelColor, 0.1) },
    pressed: { backgroundColor: changeOpacity(sidebarTextHoverBg, 0.5) },
    text: { fontSize: 14, color: centerChannelColor },
    faded: { color: faded },
    modifier: { minHeight: 58, justifyContent: "center", paddingVertical: 8, paddingHorizontal: 15 },
    modifierLine: { flexDirection: "row", alignItems: "center", gap: 6 },
    description: { marginTop: 3, fontSize: 12, color: faded },
    recent: { height: 42, flexDirection: "row" },
    terms: { flex: 1, justifyContent: "center", paddingLeft: 15 },
    remove: { width: 50, alignItems: "center", justifyContent: "center" },
    removeIcon: { color: changeOpacity(centerChannelColor, 0.6) },
    notice: { marginTop: 65, alignItems: "center" },
    noResults: { fontSize: 20, color: faded },
  };
});
