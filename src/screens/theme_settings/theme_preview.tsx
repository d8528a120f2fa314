/*
 * Draws a miniature of the app from plain views, without any real data. Every bar, gap and column
 * is a multiple of one unit derived from the width, so the drawing keeps its proportions at any
 * size. Two helpers build a bar and a message, and the layout at the end places them in a sidebar
 * and a channel.
 */
import { View } from "react-native";
import { changeOpacity } from "@/components/theme_helpers";
import type { ThemeRecord } from "@/model/types/preferences";

/** The app in small, in the colours of a theme: the list of channels beside a channel. */
export function ThemePreview({ theme, width }: { theme: ThemeRecord; width: number }) {
  // For a width of 160 the unit is 8: the sidebar is 48 wide, the headers are 24 high and the
  // whole is 128 high.
  const unit = width / 20;
  const line = (length: number, backgroundColor: string) => (
    <View style={{ width: length * unit, height: unit, borderRadius: unit / 2, backgroundColor }} />
  );
  const text = changeOpacity(theme.centerChannelColor, 0.5);
  // The radius is half the side, which makes the avatar a circle. The longest message takes 2 + 1
  // + 8 = 11 units of the 14 beside the sidebar.
  const message = (length: number) => (
    <View style={{ flexDirection: "row", gap: unit }}>
      <View
        style={{ width: 2 * unit, height: 2 * unit, borderRadius: unit, backgroundColor: theme.buttonBg }}
      />
      <View style={{ gap: unit / 2 }}>
        {line(4, theme.centerChannelColor)}
        {line(length, text)}
      </View>
    </View>
  );
  return (
    <View
      style={{
        width,
        height: width * 0.8,
        flexDirection: "row",
        borderRadius: unit / 2,
        borderWidth: 1,
        borderColor: "rgba(128, 128, 128, 0.4)",
        overflow: "hidden",
      }}
    >
      <View style={{ width: 6 * unit, backgroundColor: theme.sidebarBg }}>
        <View style={{ height: 3 * unit, backgroundColor: theme.sidebarHeaderBg }} />
        <View style={{ gap: unit, padding: unit }}>
          {line(3, theme.sidebarUnreadText)}
          {line(4, changeOpacity(theme.sidebarText, 0.6))}
          {line(2, changeOpacity(theme.sidebarText, 0.6))}
        </View>
      </View>
      <View style={{ flex: 1, backgroundColor: theme.centerChannelBg }}>
        <View style={{ height: 3 * unit, backgroundColor: theme.sidebarHeaderBg }} />
        <View style={{ gap: 1.5 * unit, padding: unit }}>
          {message(8)}
          <View style={{ height: unit / 4, backgroundColor: theme.newMessageSeparator }} />
          {message(6)}
          {line(5, theme.linkColor)}
        </View>
      </View>
    </View>
  );
}
