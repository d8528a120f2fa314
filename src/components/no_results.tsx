/*
 * Draws a centred page of a picture, a heading and a description in the theme's colours; with
 * neither image nor icon the two texts stand alone.
 */
import { Image, type ImageSourcePropType, View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import type { Icon } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import type { MessageDescriptor } from "@/i18n/message";

export interface NoResultsProps {
  title: MessageDescriptor;
  description: MessageDescriptor;
  /**
   * Its size and style are set after the spread, so those given here have no effect.
   */
  icon?: Icon;
  /** Wins over the icon. */
  image?: ImageSourcePropType;
}

/** Takes the place of an empty list and says what it would hold. */
export function NoResults({ title, description, icon, image }: NoResultsProps) {
  // The tint paints an image in one half-transparent colour of the theme. Only its shape is seen,
  // so a picture of several colours would lose them.
  const theme = useTheme();
  const styles = getStyles(theme);
  return (
    <View style={styles.page}>
      {image ? (
        <Image source={image} style={styles.image} tintColor={changeOpacity(theme.centerChannelColor, 0.5)} />
      ) : (
        icon && <VectorIcon {...icon} size={44} style={styles.icon} />
      )}
      <LocalizedText {...title} role="heading" aria-level={2} style={styles.title} />
      <LocalizedText {...description} style={styles.description} />
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => {
  // Shared by both texts. Without "as const" textAlign would widen to string, which a text style
  // doesn't accept.
  const text = { textAlign: "center", color: fadeText(centerChannelColor) } as const;
  return {
    page: { flex: 1, alignItems: "center", justifyContent: "center", paddingHorizontal: 15 },
    image: { width: 37, height: 37 },
    icon: { color: changeOpacity(centerChannelColor, 0.4) },
    title: { ...text, marginVertical: 15, fontSize: 20, fontWeight: "600" },
    description: { ...text, fontSize: 17 },
  };
});
