/*
 * Ties each type of icon to its font file, which `VectorIcon` has loaded before it shows a glyph.
 */
import ionFont from "@assets/fonts/ionicons.ttf";
import fontAwesomeFont from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/FontAwesome.ttf";
import fontAwesome5Font from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/FontAwesome5_Solid.ttf";
import foundationFont from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/Foundation.ttf";
import materialFont from "@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/MaterialIcons.ttf";

/**
 * The keys must be the icon types of `glyphs.json`, because `VectorIcon` looks up
 * `iconFonts[icon.type]`.
 */
export const iconFonts = {
  fontawesome: fontAwesomeFont,
  fontawesome5: fontAwesome5Font,
  foundation: foundationFont,
  ion: ionFont,
  material: materialFont,
};
