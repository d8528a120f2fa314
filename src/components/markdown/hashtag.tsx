/*
 * Draws a hashtag that starts a search when pressed. The surroundings may handle the press
 * themselves and then get the bare word.
 */
import type { StyleProp, TextStyle } from "react-native";
import { closeScreensAbove } from "@/components/navigator/close_screens_above";
import { showSearchModal } from "@/components/show_search_modal";
import { useSurroundings } from "@/components/surroundings";
import { PressableText } from "@/platform/views/pressable_text";
import { useTapGuard } from "@/utils/tap_guard";

interface HashtagProps {
  /** Without the "#". */
  hashtag: string;
  linkStyle?: StyleProp<TextStyle>;
}

export function Hashtag({ hashtag, linkStyle }: HashtagProps) {
  const { onHashtagPress } = useSurroundings();
  const text = `#${hashtag}`;
  const search = useTapGuard(async () => {
    if (onHashtagPress) {
      onHashtagPress(hashtag);
      return;
    }
    // Awaited, so the search modal opens after the screens above have closed. It gets the text
    // with its "#".
    await closeScreensAbove();
    showSearchModal(text);
  });
  return (
    <PressableText style={linkStyle} onPress={search}>
      {text}
    </PressableText>
  );
}
