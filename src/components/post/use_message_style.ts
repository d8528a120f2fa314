import type { TextStyle } from "react-native";
import { mayCopy } from "@/components/show_copy_sheet";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { isSystemMessage } from "@/model/posts/post_utils";
import type { PostRecord } from "@/model/types/posts";

/** What every text in a post starts from. */
export function useMessageStyle(post: PostRecord): TextStyle {
  const styles = getStyles(useTheme());
  const style = isSystemMessage(post) ? styles.systemMessage : styles.message;
  // A style of the sheet is drawn faster than a copy.
  return mayCopy() ? style : { ...style, userSelect: "none" };
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => {
  const message = { fontSize: 15, lineHeight: 20, color: centerChannelColor };
  return { message, systemMessage: { ...message, color: fadeText(centerChannelColor) } };
});
