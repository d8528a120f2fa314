import type { StyleProp } from "react-native";
import { StyleSheet } from "react-native";
import type { ThemeRecord } from "@/model/types/preferences";

export { blendColors, changeOpacity, fadeText } from "@/utils/colors";

/** Styles that follow the theme: made once for each theme record. */
export function makeStyleSheetFromTheme<Styles extends StyleSheet.NamedStyles<Styles>>(
  getStyles: (theme: ThemeRecord) => Styles & StyleSheet.NamedStyles<Styles>,
): (theme: ThemeRecord) => Styles {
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

/** A style followed by others, of which the later ones win. */
export function concatStyles<Style>(
  style: StyleProp<Style>,
  ...laterStyles: StyleProp<Style>[]
): StyleProp<Style> {
  return [style, ...laterStyles];
}

export interface BarStyle {
  barBackgroundColor: string;
  barTextColor: string;
  screenBackgroundColor: string;
}

/** The colors of a screen with a navigation bar; buttons have the color of the text. */
export function getBarStyle(theme: ThemeRecord): BarStyle {
  return {
    barBackgroundColor: theme.sidebarHeaderBg,
    barTextColor: theme.sidebarHeaderTextColor,
    screenBackgroundColor: theme.centerChannelBg,
  };
}

export function setNavigatorStyles(navigator: { setStyle(style: BarStyle): void }, theme: ThemeRecord): void {
  navigator.setStyle(getBarStyle(theme));
}
