import type { StyleProp } from "react-native";
import { StyleSheet } from "react-native";
import type { ThemeRecord } from "@/state/types/preferences";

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

interface Color {
  red: number;
  green: number;
  blue: number;
  alpha: number;
}

/** Reads "#rgb", "#rrggbb", "rgb(…)" and "rgba(…)". */
function parseColor(color: string): Color | undefined {
  const text = color.trim();
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(text)?.[1];
  if (digits) {
    const width = digits.length / 3;
    const [red = 0, green = 0, blue = 0] = [0, 1, 2].map((index) =>
      Number.parseInt(digits.slice(index * width, (index + 1) * width).repeat(3 - width), 16),
    );
    return { red, green, blue, alpha: 1 };
  }
  const parts = /^rgba?\(([^)]*)\)$/i.exec(text)?.[1]?.split(",").map(Number);
  const [red, green, blue, alpha = 1] = parts ?? [];
  if (red === undefined || green === undefined || blue === undefined || parts?.some(Number.isNaN)) {
    return undefined;
  }
  return { red, green, blue, alpha };
}

const formatColor = ({ red, green, blue, alpha }: Color) => `rgba(${red},${green},${blue},${alpha})`;

/** The color at an opacity between 0 and 1. A color that cannot be read, as in a user's own theme, stays as it is. */
export function changeOpacity(color: string, opacity: number): string {
  const parsed = parseColor(color);
  return parsed ? formatColor({ ...parsed, alpha: opacity }) : color;
}

/** The mix of two colors: the first at ratio 0, the second at ratio 1. */
export function blendColors(first: string, second: string, ratio: number): string {
  const from = parseColor(first);
  const to = parseColor(second);
  if (!from || !to) {
    return first;
  }
  const mix = (a: number, b: number) => a + (b - a) * ratio;
  return formatColor({
    red: Math.round(mix(from.red, to.red)),
    green: Math.round(mix(from.green, to.green)),
    blue: Math.round(mix(from.blue, to.blue)),
    alpha: mix(from.alpha, to.alpha),
  });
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
