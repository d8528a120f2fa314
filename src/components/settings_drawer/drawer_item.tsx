/*
 * Draws one row of the drawer: an optional picture in a column of fixed width, then the label. The
 * caller's onPress goes through useTapGuard before it reaches the Touchable. The line under a row
 * belongs to the label's part, so it starts after the picture's column and not at the edge.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import type { Icon } from "@/components/vector_icon/glyphs";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import type { MessageDescriptor } from "@/i18n/message";
import { useTapGuard } from "@/utils/tap_guard";

interface DrawerItemProps {
  label: MessageDescriptor;
  icon?: Icon;
  /** Takes the icon's place. */
  leftComponent?: ReactNode;
  /**
   * Meant for a row without a picture: the label then has a margin of 16 on both sides and sits in
   * the middle of the row.
   */
  centered?: boolean;
  /** Ends something: shown in the colour of errors. */
  isDestructor?: boolean;
  /**
   * On unless turned off; the last row of a block turns it off where the block draws its own
   * border.
   */
  separator?: boolean;
  onPress: () => void;
}

export function DrawerItem({
  label,
  icon,
  leftComponent,
  centered = false,
  isDestructor = false,
  separator = true,
  onPress,
}: DrawerItemProps) {
  const styles = getStyles(useTheme());
  // Only null or undefined lets the icon in. The colour for destructive rows reaches the icon
  // alone; a leftComponent keeps its own colours.
  const left =
    leftComponent ??
    (icon && <VectorIcon {...icon} size={22} style={[styles.icon, isDestructor && styles.destructive]} />);
  return (
    <Touchable onPress={useTapGuard(onPress)} style={styles.row} pressedStyle={styles.pressed}>
      {left && <View style={styles.left}>{left}</View>}
      <View style={[styles.labelPart, separator && styles.separator]}>
        <LocalizedText
          {...label}
          style={[styles.label, centered && styles.centered, isDestructor && styles.destructive]}
        />
      </View>
    </Touchable>
  );
}

/**
 * labelPart stretches to the full height of the row, at least 50, so that its bottom border lies
 * on the row's lower edge and not right under the text.
 */
const getStyles = makeStyleSheetFromTheme((theme) => ({
  row: { minHeight: 50, flexDirection: "row", alignItems: "center" },
  pressed: { backgroundColor: changeOpacity(theme.centerChannelColor, 0.06) },
  left: { width: 56, alignItems: "center" },
  icon: { color: theme.linkColor },
  labelPart: { flex: 1, alignSelf: "stretch", justifyContent: "center" },
  separator: { borderBottomWidth: 1, borderBottomColor: changeOpacity(theme.centerChannelColor, 0.2) },
  label: { marginRight: 16, fontSize: 17, color: fadeText(theme.centerChannelColor) },
  centered: { marginLeft: 16, textAlign: "center" },
  destructive: { color: theme.errorTextColor },
}));
