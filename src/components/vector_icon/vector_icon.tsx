import { type StyleProp, Text, type TextStyle } from "react-native";
import { getGlyph, type Icon } from "@/components/vector_icon/glyphs";
import { iconFonts } from "@/components/vector_icon/icon_fonts";
import { useIconFont } from "@/platform/views/icon_font";

type VectorIconProps = Icon & {
  size?: number;
  /** Colour, margins; a font size given here wins over `size`. */
  style?: StyleProp<TextStyle>;
};

/** A glyph of an icon font. Screen readers pass over it: whatever can be pressed carries the label. */
export function VectorIcon({ size = 14, style, ...icon }: VectorIconProps) {
  const font = `icons_${icon.type}`;
  const isReady = useIconFont(font, iconFonts[icon.type]);
  return (
    <Text
      aria-hidden
      allowFontScaling={false}
      selectable={false}
      style={[{ fontSize: size }, style, { fontFamily: font, fontWeight: "normal", fontStyle: "normal" }]}
    >
      {isReady && getGlyph(icon)}
    </Text>
  );
}
