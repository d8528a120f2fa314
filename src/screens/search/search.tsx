/*
 * Puts the search field, the list under it and the suggestions over it together on one screen. The
 * text lives in a live value from useSearch, which the field, the suggestions and the handlers
 * here share, and the store holds the results. Hints, recent searches and results are turned into
 * one flat array of rows for a single list. A search that is answered comes back as a higher
 * number in answered, and that moves the list to its results.
 */
import { LegendList, type LegendListRef } from "@legendapp/list/react-native";
import { useEffect, useEffectEvent, useRef } from "react";
import { StyleSheet, type TextInput, View } from "react-native";
import { SearchAutocomplete } from "@/components/autocomplete/search_autocomplete";
import type { SuggestionListRef } from "@/components/autocomplete/suggestion_list";
import { FoundPosts } from "@/components/found_posts/found_posts";
import { Loading } from "@/components/loading";
import { isOnTop, Navigator } from "@/components/navigator/navigator";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen } from "@/components/navigator/use_screen";
import { SearchBar, type SearchBarRef } from "@/components/search_bar/search_bar";
import { useSelector } from "@/components/store_hooks";
import { useNearEnd } from "@/components/use_near_end";
import { useSpokenCount } from "@/components/use_spoken_count";
import { useTheme } from "@/components/use_theme";
import { RequestStatus } from "@/model/constants/request_status";
import { isDateLine } from "@/model/posts/post_list_items";
import { isMinimumServerVersion } from "@/model/server_version";
import { dismissKeyboard, hasOwnKeyboard, offerField } from "@/platform/views/keyboard";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";
import { listProps } from "@/platform/views/list_props";
import { searchModifiers } from "@/screens/search/search_modifiers";
import { SearchRowView } from "@/screens/search/search_row_view";
import { getSearchRows, RESULTS } from "@/screens/search/search_rows";
import { useSearch } from "@/screens/search/use_search";
import { isLandscape } from "@/selectors/device";
import { getServerVersion } from "@/selectors/general";
import type { StoreState } from "@/state/types/store";
import { useLivePart } from "@/utils/live_value";
import { useTapGuard } from "@/utils/tap_guard";

const HEADER_HEIGHT = 46;
/** The screen comes before the keyboard that is on it. */
const FOCUS_DELAY_MS = 150;
/** The results are drawn before the list moves to them. */
const DRAWING_MS = 250;

/**
 * Below server version 5.3 neither the date modifiers nor the date suggestions are offered.
 */
const canSearchByDate = (state: StoreState) => isMinimumServerVersion(getServerVersion(state), 5, 3);

/** Searches the posts of the current team. */
export function Search({ initialValue = "" }: ScreenProps["Search"]) {
  const { componentId, dismissModal } = useScreen();
  const { sidebarHeaderBg } = useTheme();
  const field = useRef<SearchBarRef>(null);
  const input = useRef<TextInput>(null);
  const suggestions = useRef<SuggestionListRef>(null);
  const list = useRef<LegendListRef>(null);
  const { text, isWrittenOn, recent, results, answered, search, loadMore, forget } = useSearch(initialValue);
  // The rows depend on whether anything is written, not on what it is.
  const isEmpty = useLivePart(text, (written) => written.text === "");
  const hasDates = useSelector(canSearchByDate);
  // A modifier without an argument takes a date. With an older server two of the five are left,
  // "from:" and "in:".
  const modifiers = searchModifiers.filter(({ argument }) => argument || hasDates);
  const rows = getSearchRows(modifiers, recent, { ...results, isEmpty });

  const isAnswered = results.status === RequestStatus.SUCCESS && !isEmpty;
  const hasFailed = results.status === RequestStatus.FAILURE && !isEmpty;
  // Lines of days are rows of the kind "found" too, but aren't results. One day with two posts is
  // announced as 2.
  const count = rows.filter(({ kind, key }) => kind === "found" && !isDateLine(key)).length;
  // Undefined while a search runs or the field is empty, so that a number left from before isn't
  // announced as the answer.
  useSpokenCount(hasFailed ? "failed" : isAnswered ? count : undefined);

  // An effect event, so that the timer below sees the rows and the text as they are when it fires,
  // not as they were when it was set.
  const showResults = useEffectEvent(() => {
    // Whoever has typed on since the search keeps the keyboard and the place in the list.
    if (isWrittenOn()) {
      return;
    }
    dismissKeyboard();
    const index = rows.findIndex(({ key }) => key === RESULTS);
    // The index is -1 without results, and 0 needs no scrolling. With five hints, the title of the
    // recent searches and two of those, the results begin at 5 + 1 + 2 = 8.
    if (index > 0) {
      void list.current?.scrollToIndex({ index, animated: true });
    }
  });
  // Depends on the number of the answer and not on the terms, so searching for the same words
  // twice scrolls twice. A newer answer clears the timer of the one before it.
  useEffect(() => {
    if (answered > 0) {
      const timer = setTimeout(() => showResults(), DRAWING_MS);
      return () => clearTimeout(timer);
    }
  }, [answered]);
  const hasResults = rows.some(({ key }) => key === RESULTS);
  // When the results go, the list becomes much shorter and an offset far down would lie beyond its
  // end.
  useEffect(() => {
    if (!hasResults) {
      void list.current?.scrollToOffset({ offset: 0, animated: false });
    }
  }, [hasResults]);

  const isWide = useSelector(isLandscape);
  // Runs on mount as well, and has to stand above the next effect: effects run in their order
  // here, and a blur after it could take away the focus just offered.
  useEffect(() => field.current?.blur(), [isWide]);
  useEffect(() => {
    // Whoever has a keyboard before them may go on with the words at once.
    if (hasOwnKeyboard()) {
      return offerField(input.current);
    }
    const timer = setTimeout(() => offerField(input.current), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);

  // Reads the text when pressed, so a retry searches for what the field holds by then.
  const searchAgain = () => void search(text.get().text);
  const submit = useTapGuard(searchAgain);
  const cancel = useTapGuard(() => {
    // Emptied before the screen goes, because useSearch hands the text on as a draft when it
    // unmounts. After a cancel that draft is empty.
    text.set("");
    void dismissModal();
  });
  // The hashtag comes without its sign: "release" is searched as "#release". The modal above has
  // to be gone before the search starts, or its results would come up behind it.
  const searchHashtag = async (hashtag: string) => {
    // The whole of a long post lies over its result.
    if (!isOnTop(componentId)) {
      await Navigator.dismissModal();
    }
    dismissKeyboard();
    void search(`#${hashtag}`, false);
  };
  const follow = useNearEnd(loadMore);
  return (
    <KeyboardSafeLayout>
      <View style={[styles.header, { backgroundColor: sidebarHeaderBg }]}>
        <SearchBar
          ref={field}
          text={text}
          input={input}
          onKey={(key) => suggestions.current?.handleKey(key) ?? false}
          inputHeight={HEADER_HEIGHT}
          onSearchButtonPress={submit}
          onCancelButtonPress={cancel}
        />
      </View>
      <FoundPosts list="search" onHashtagPress={(hashtag) => void searchHashtag(hashtag)}>
        <LegendList
          ref={list}
          data={rows}
          renderItem={({ item }) => (
            <SearchRowView
              row={item}
              onModifierPress={({ value }) => {
                const written = text.get().text;
                // The modifier must not run into the word before it: "from:anna" and "in:" become
                // "from:anna in:". Nothing is put between them if the text is empty or already
                // ends in a space.
                text.set(`${written}${/\S$/.test(written) ? " " : ""}${value}`);
                field.current?.focus();
              }}
              onRecentPress={({ terms, isOrSearch }) => {
                dismissKeyboard();
                // A recent search is repeated with the or-setting it was made with, while the
                // search button passes none.
                void search(terms, isOrSearch);
              }}
              onRecentRemove={forget}
              onRetry={searchAgain}
            />
          )}
          keyExtractor={({ key }) => key}
          getItemType={({ kind }) => kind}
          estimatedItemSize={70}
          ListFooterComponent={results.isGettingMore ? <Loading style={styles.footer} /> : null}
          onScroll={({ nativeEvent }) => follow(nativeEvent)}
          {...listProps()}
        />
      </FoundPosts>
      <SearchAutocomplete
        ref={suggestions}
        text={text}
        field={input}
        enableDateSuggestion={hasDates}
        top={HEADER_HEIGHT}
      />
    </KeyboardSafeLayout>
  );
}

const styles = StyleSheet.create({
  header: { height: HEADER_HEIGHT },
  footer: { height: 60 },
});
