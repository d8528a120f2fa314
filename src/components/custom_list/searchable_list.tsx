/*
 * Puts a search field over a list and keeps the two in step through one live text. Whatever
 * changes that text starts a search in the given pages, and the rows that result come back through
 * the caller's next render. The list's own props are spread after the loading and empty views
 * built here, so a prop of the same name from the caller wins.
 */
import { type ReactNode, type Ref, useState } from "react";
import { View } from "react-native";
import { CustomList, type CustomListProps } from "@/components/custom_list/custom_list";
import type { ListItem } from "@/components/custom_list/list_item";
import { NoRows } from "@/components/custom_list/no_rows";
import type { SearchedPages } from "@/components/custom_list/use_pages";
import { LocalizedText } from "@/components/localized_text";
import { SearchBar, type SearchBarRef } from "@/components/search_bar/search_bar";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import type { MessageDescriptor } from "@/i18n/message";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";
import { createLiveText, type LiveText, useTextChange } from "@/utils/live_text";

type SearchableListProps<Item extends ListItem> = CustomListProps<Item> & {
  /**
   * Asks for no `items`, so the caller can shape the rows first, for instance into sections. Only
   * `term` and `search` are read here, and the whole object still goes on to the list.
   */
  pages: Omit<SearchedPages<Item>, "items">;
  /** What is searched for, if the screen changes it itself. */
  text?: LiveText;
  searchBar?: Ref<SearchBarRef>;
  loadingText: MessageDescriptor;
  noResultsText?: MessageDescriptor;
  /** Stands between the search field and the rows. */
  children?: ReactNode;
};

/** A list below a field that searches it: the whole of a screen. */
export function SearchableList<Item extends ListItem>({
  text: givenText,
  searchBar,
  loadingText,
  noResultsText,
  children,
  ...list
}: SearchableListProps<Item>) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const { term, search } = list.pages;
  // The initializer runs once, so a later change of `term` does not write over what is being
  // typed. It is made even if a text is given, because a hook cannot be called on a condition.
  const [ownText] = useState(() => createLiveText(term));
  const text = givenText ?? ownText;
  // Typing, Cancel and a screen that sets the text itself all arrive here. Cancel sets "", for
  // which `createSearchedPages` shows the browsed pages again with what they had loaded.
  useTextChange(text, search);
  return (
    <KeyboardSafeLayout>
      <View style={styles.search}>
        <SearchBar
          ref={searchBar}
          text={text}
          onSearchButtonPress={search}
          onCancelButtonPress={() => text.set("")}
          color={theme.centerChannelColor}
        />
      </View>
      {children}
      <CustomList
        loadingComponent={
          <View style={styles.loading}>
            <LocalizedText {...loadingText} style={styles.loadingText} />
          </View>
        }
        noResults={<NoRows text={noResultsText} />}
        {...list}
      />
    </KeyboardSafeLayout>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  search: { height: 52 },
  loading: { height: 70, alignItems: "center", justifyContent: "center" },
  loadingText: { color: fadeText(centerChannelColor) },
}));
