import ion from "@assets/fonts/ionicons.json";
import fontAwesome from "@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/FontAwesome.json";
import fontAwesome5 from "@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/FontAwesome5Free.json";
import foundation from "@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/Foundation.json";
import material from "@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/MaterialIcons.json";

/** Code points by name, for each icon font. */
export const glyphs = { fontawesome: fontAwesome, fontawesome5: fontAwesome5, foundation, ion, material };

export type IconType = keyof typeof glyphs;
export type IconName = { [Type in IconType]: Extract<keyof (typeof glyphs)[Type], string> }[IconType];

/** An icon as data, for rows and buttons that are given theirs. */
export interface Icon {
  type: IconType;
  name: IconName;
}

export function getGlyph(type: IconType, name: IconName): string {
  const codes: Readonly<Record<string, number>> = glyphs[type];
  const code = codes[name];
  return code === undefined ? "?" : String.fromCodePoint(code);
}
