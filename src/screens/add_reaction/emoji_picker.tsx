/*
 * Keeps two versions of what the user writes: term follows the field directly, and searchedTerm
 * follows it after a short rest. The delayed one drives both the list of finds and the request to
 * the server. An empty field brings back all emoji.
 */
import { useEffect, useRef, useState } from "react";
import { useWindowDimensions, View } from "react-native";
import { searchCustomEmojis } from "@/actions/posts/emojis";
import { SearchBar, type SearchBarRef } from "@/components/search_bar/search_bar";
import { useDispatch } from "@/components/store_hooks";
import { changeOpacity } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";
import { AllEmojis } from "@/screens/add_reaction/all_emojis";
import { FoundEmojis } from "@/screens/add_reaction/found_emojis";
import { createLiveText } from "@/utils/live_text";
import { useLivePart } from "@/utils/live_value";

const SEARCH_DELAY_MS = 100;

interface EmojiPickerProps {
  onEmojiPress: (emojiName: string) => void;
}

/** All emoji, below a field that finds them by their names. */
export function EmojiPicker({ onEmojiPress }: EmojiPickerProps) {
  const dispatch = useDispatch();
  const { centerChannelColor } = useTheme();
  // Made once by the initializer, so the field and this component share one live text for as long
  // as the picker is mounted.
  const [text] = useState(() => createLiveText());
  const term = useLivePart(text, (written) => written.text);
  const [searchedTerm, setSearchedTerm] = useState("");
  const searchBar = useRef<SearchBarRef>(null);
  const { width } = useWindowDimensions();
  // Whoever turns the phone wants to see more.
  useEffect(() => searchBar.current?.blur(), [width]);
  // Each change of the term clears the timer of the one before, so only a rest in typing starts a
  // search. With "s" at 0 ms and "sm" at 60 ms, one search runs, for "sm" at 160 ms. An empty term
  // skips the delay.
  useEffect(() => {
    if (term === "") {
      setSearchedTerm("");
      return;
    }
    const timer = setTimeout(() => {
      setSearchedTerm(term);
      // What the server finds is among the names a moment later.
      void dispatch(searchCustomEmojis(term));
    }, SEARCH_DELAY_MS);
    return () => clearTimeout(timer);
  }, [term]);
  // Both terms are tested. A cleared field shows all emoji in the same render, before the effect
  // has reset searchedTerm, and after the first letter they stay until there is a term to search
  // for.
  return (
    <KeyboardSafeLayout>
      <View style={{ height: 52, borderBottomWidth: 1, borderColor: changeOpacity(centerChannelColor, 0.1) }}>
        <SearchBar
          ref={searchBar}
          text={text}
          onCancelButtonPress={() => text.set("")}
          fontSize={13}
          color={centerChannelColor}
        />
      </View>
      {term !== "" && searchedTerm !== "" ? (
        <FoundEmojis term={searchedTerm} onEmojiPress={onEmojiPress} />
      ) : (
        <AllEmojis onEmojiPress={onEmojiPress} />
      )}
    </KeyboardSafeLayout>
  );
}
