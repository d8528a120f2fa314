/*
 * Draws one cell of a markdown table at the shared fixed width, so columns line up across rows
 * without being measured.
 */
import type { ReactNode } from "react";
import { StyleSheet, Text, type TextStyle, View } from "react-native";
import { CELL_WIDTH } from "@/components/markdown/markdown_table";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import type { Alignment } from "@/model/markdown/node";

interface MarkdownTableCellProps {
  align: Alignment;
  /**
   * The last cell gets no line at its right, where the border around the table runs.
   */
  isLastCell: boolean;
  isHeader: boolean;
  textStyle?: TextStyle;
  children: ReactNode;
}

export function MarkdownTableCell({
  align,
  isLastCell,
  isHeader,
  textStyle,
  children,
}: MarkdownTableCellProps) {
  const styles = getStyles(useTheme());
  // The caller's text style comes first, so the cell's size, the header's weight and the alignment
  // win over it.
  return (
    <View role={isHeader ? "columnheader" : "cell"} style={[styles.cell, !isLastCell && styles.ruled]}>
      <Text style={[textStyle, styles.text, isHeader && styles.header, align !== "" && alignments[align]]}>
        {children}
      </Text>
    </View>
  );
}

/**
 * `left` adds nothing to the default. The empty alignment has no entry, so it is sorted out before
 * the lookup.
 */
const alignments = StyleSheet.create({
  left: {},
  center: { textAlign: "center" },
  right: { textAlign: "right" },
});

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  cell: { width: CELL_WIDTH, paddingHorizontal: 13, paddingVertical: 6 },
  ruled: { borderRightWidth: 1, borderRightColor: changeOpacity(centerChannelColor, 0.2) },
  text: { fontSize: 14 },
  header: { fontWeight: "600" },
}));
