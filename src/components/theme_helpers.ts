/*
 * Turns a function from theme to styles into a cached lookup, and passes on the colour helpers.
 */
import { StyleSheet } from "react-native";
import type { ThemeRecord } from "@/model/types/preferences";

export { blendColors, changeOpacity, fadeText, tintGround } from "@/utils/colors";

/** Styles that follow the theme: made once for each theme record. */
export function makeStyleSheetFromTheme<Styles extends StyleSheet.NamedStyles<Styles>>(
  getStyles: (theme: ThemeRecord) => Styles & StyleSheet.NamedStyles<Styles>,
): (theme: ThemeRecord) => Styles {
  // Keyed by the object itself: an equal copy of a theme gets its own sheet, and entries don't
  // keep old themes in memory.
  const sheets = new WeakMap<ThemeRecord, Styles>();
  return (theme) => {
    let sheet = sheets.get(theme);
    if (!sheet) {
      sheet = StyleSheet.create<Styles>(getStyles(theme));
      sheets.set(theme, sheet);
    }
    return sheet;
  };
}
