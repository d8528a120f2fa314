import { type StyleProp, Text, type TextStyle } from "react-native";
import { getGlyph, type IconName, type IconType } from "@/components/vector_icon/glyphs";
import { iconFonts } from "@/components/vector_icon/icon_fonts";
import { useIconFont } from "@/platform/views/icon_font";

interface VectorIconProps {
  type: IconType;
  name: IconName;
  size?: number;
  /** Colour, margins; a font size given here wins over `size`. */
  style?: StyleProp<TextStyle>;
}

/** A glyph of an icon font. Screen readers pass over it: whatever can be pressed carries the label. */
export function VectorIcon({ type, name, size = 14, style }: VectorIconProps) {
  const font = `icons_${type}`;
  const isReady = useIconFont(font, iconFonts[type]);
  return (
    <Text
      aria-hidden
      allowFontScaling={false}
      selectable={false}
      style={[{ fontSize: size }, style, { fontFamily: font, fontWeight: "normal", fontStyle: "normal" }]}
    >
      {isReady && getGlyph(type, name)}
    </Text>
  );
}
