/*
 * Puts a settings screen's sections into a scroll view on a tinted ground. With "handled", a tap
 * on a button works at once while the keyboard is up and leaves it there; a tap that no child
 * takes puts it away.
 */
import type { ReactNode } from "react";
import { ScrollView, View } from "react-native";
import { makeStyleSheetFromTheme, tintGround } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";

/** A screen of sections. */
export function SettingsPage({ children }: { children: ReactNode }) {
  const styles = getStyles(useTheme());
  return (
    <KeyboardSafeLayout>
      <View style={styles.screen}>
        <ScrollView bounces={false} contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
          {children}
        </ScrollView>
      </View>
    </KeyboardSafeLayout>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  screen: { flex: 1, backgroundColor: tintGround(centerChannelColor) },
  page: { paddingTop: 24 },
}));
