/*
 * Draws an icon button for the navigation bar, as high as the bar and as wide as the caller says,
 * in the header's text colour. Presses go through useTapGuard before they reach onPress.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import type { Icon } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import type { ShownText } from "@/i18n/message";
import { useTapGuard } from "@/utils/tap_guard";

interface NavBarButtonProps {
  label: ShownText;
  icon: Icon;
  size?: number;
  width: number;
  onPress: () => void;
  /** Lies over the icon. */
  badge?: ReactNode;
}

export function NavBarButton({ label, icon, size = 25, width, onPress, badge }: NavBarButtonProps) {
  const { sidebarHeaderTextColor } = useTheme();
  // The inner View fits closely around the icon, so a badge is placed relative to the icon and not
  // to the wider button.
  return (
    <Touchable label={label} onPress={useTapGuard(onPress)} style={[styles.button, { width }]}>
      <View>
        <VectorIcon {...icon} size={size} style={{ color: sidebarHeaderTextColor }} />
        {badge}
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  button: { alignSelf: "stretch", borderRadius: 8, alignItems: "center", justifyContent: "center" },
});
