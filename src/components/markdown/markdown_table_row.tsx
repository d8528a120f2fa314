/*
 * Lays the cells of a markdown table side by side and draws a line beneath them, except under the
 * last row, where the border around the table takes its place.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";

interface MarkdownTableRowProps {
  isLastRow: boolean;
  children: ReactNode;
}

export function MarkdownTableRow({ isLastRow, children }: MarkdownTableRowProps) {
  const styles = getStyles(useTheme());
  return (
    <View role="row" style={[styles.row, !isLastRow && styles.ruled]}>
      {children}
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  row: { flexDirection: "row" },
  ruled: { borderBottomWidth: 1, borderBottomColor: changeOpacity(centerChannelColor, 0.2) },
}));
