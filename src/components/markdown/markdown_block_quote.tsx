/*
 * Lays out a quote as a row, with a quotation mark in a narrow column and the content in the room
 * beside it. The column keeps its width of 23 when a continued quote leaves out the icon, so both
 * pieces of an interrupted quote line up.
 */
import type { ReactNode } from "react";
import { StyleSheet, type TextStyle, View } from "react-native";
import { VectorIcon } from "@/components/vector_icon/vector_icon";

interface MarkdownBlockQuoteProps {
  /** Goes on with a quote that a picture interrupted. */
  continue?: boolean;
  iconStyle?: TextStyle;
  children: ReactNode;
}

export function MarkdownBlockQuote({
  continue: isContinued = false,
  iconStyle,
  children,
}: MarkdownBlockQuoteProps) {
  return (
    <View style={styles.quote}>
      <View style={styles.mark}>
        {!isContinued && <VectorIcon type="fontawesome" name="quote-left" size={14} style={iconStyle} />}
      </View>
      <View style={styles.content}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  quote: { flexDirection: "row" },
  mark: { width: 23, paddingTop: 2 },
  content: { flex: 1, minWidth: 0 },
});
