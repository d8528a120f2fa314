import type { StyleProp, TextStyle } from "react-native";
import { closeScreensAbove } from "@/components/navigator/close_screens_above";
import { showSearchModal } from "@/components/show_search_modal";
import { useSurroundings } from "@/components/surroundings";
import { PressableText } from "@/platform/views/pressable_text";

interface HashtagProps {
  /** Without the "#". */
  hashtag: string;
  linkStyle?: StyleProp<TextStyle>;
}

export function Hashtag({ hashtag, linkStyle }: HashtagProps) {
  const { onHashtagPress } = useSurroundings();
  const text = `#${hashtag}`;
  const search = async () => {
    await closeScreensAbove();
    showSearchModal(`#${hashtag}`);
  };
  return (
    <PressableText
      style={linkStyle}
      onPress={() => (onHashtagPress ? onHashtagPress(hashtag) : void search())}
    >
      {text}
    </PressableText>
  );
}
