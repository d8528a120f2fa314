import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import type { ScreenStyle } from "@/components/navigator/navigator";
import { ThemeContext } from "@/components/use_theme";
import { Preferences } from "@/model/constants/preferences";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";

const THEME = Preferences.THEMES.default;

/** For the bar of such a screen. */
export const SHARE_STYLE = {
  barBackgroundColor: THEME.sidebarHeaderBg,
  barTextColor: THEME.sidebarHeaderTextColor,
  screenBackgroundColor: THEME.centerChannelBg,
} satisfies ScreenStyle;

/** A screen for what other apps share. It looks the same for everybody, as a part of the other app. */
export const ShareFrame = ({ children }: { children: ReactNode }) => (
  <ThemeContext value={THEME}>
    <KeyboardSafeLayout>
      <View style={styles.page}>{children}</View>
    </KeyboardSafeLayout>
  </ThemeContext>
);

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: THEME.centerChannelBg } });
