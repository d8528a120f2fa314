import ionFont from "@assets/fonts/ionicons.ttf";
import fontAwesomeFont from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/FontAwesome.ttf";
import fontAwesome5Font from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/FontAwesome5_Solid.ttf";
import foundationFont from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/Foundation.ttf";
import materialFont from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/MaterialIcons.ttf";
import createIconSet from "@expo/vector-icons/createIconSet";
import type { StyleProp, TextStyle } from "react-native";
import { glyphs, type IconName, type IconType } from "@/components/vector_icon/glyphs";

const fonts = {
  fontawesome: fontAwesomeFont,
  fontawesome5: fontAwesome5Font,
  foundation: foundationFont,
  ion: ionFont,
  material: materialFont,
};

const createSet = (type: IconType) =>
  createIconSet<string, string>(glyphs[type], `icons_${type}`, fonts[type]);

const sets = {
  fontawesome: createSet("fontawesome"),
  fontawesome5: createSet("fontawesome5"),
  foundation: createSet("foundation"),
  ion: createSet("ion"),
  material: createSet("material"),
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
  const IconSet = sets[type];
  return IconSet ? <IconSet name={name} size={size} style={style} aria-hidden /> : null;
}
