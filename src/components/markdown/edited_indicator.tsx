/*
 * Draws the mark of an edited message in a colour blended from the theme's background and text.
 * Colour and weight come after baseTextStyle and so win over it, while its other settings, such as
 * the size, still apply.
 */
import { Text, type TextStyle } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { blendColors } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";

interface EditedIndicatorProps {
  baseTextStyle?: TextStyle;
  /** Behind a heading it needs no blank. */
  isInParagraph: boolean;
}

export function EditedIndicator({ baseTextStyle, isInParagraph }: EditedIndicatorProps) {
  const { centerChannelBg, centerChannelColor } = useTheme();
  const color = blendColors(centerChannelBg, centerChannelColor, 0.3);
  return (
    <Text style={[baseTextStyle, { color, fontWeight: "400" }]}>
      {isInParagraph && " "}
      <LocalizedText id="post_message_view.edited" defaultMessage="(edited)" />
    </Text>
  );
}
