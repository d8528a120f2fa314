import ionFont from "@assets/fonts/ionicons.ttf";
import fontAwesomeFont from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/FontAwesome.ttf";
import fontAwesome5Font from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/FontAwesome5_Solid.ttf";
import foundationFont from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/Foundation.ttf";
import materialFont from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/MaterialIcons.ttf";
import { type StyleProp, Text, type TextStyle } from "react-native";
import { getGlyph, type IconName, type IconType } from "@/components/vector_icon/glyphs";
import { useIconFont } from "@/platform/icon_font";

const fonts = {
  fontawesome: fontAwesomeFont,
  fontawesome5: fontAwesome5Font,
  foundation: foundationFont,
  ion: ionFont,
  material: materialFont,
};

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
  const isReady = useIconFont(font, fonts[type]);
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
