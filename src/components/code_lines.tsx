/*
 * Shows a long text as numbered code without laying out all of it at once. The content is cut into
 * blocks, and the same blocks are drawn twice, as a column of numbers and as a column of code,
 * with equal heights that keep the two level. A block that the layout doesn't count as drawn keeps
 * its place but has no text. The outer scroll view moves both columns up and down, and the inner
 * one moves the code sideways while the numbers stay.
 */
import { useDeferredValue } from "react";
import { ScrollView, StyleSheet, Text, type TextProps, View } from "react-native";
import { getCodeFont } from "@/components/markdown/markdown_styles";
import { mayCopy } from "@/components/show_copy_sheet";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useTextBlocks } from "@/platform/views/text_blocks";
import { cutLines, type LineBlock } from "@/utils/cut_lines";

interface CodeLinesProps {
  content: string;
  /** Lines up the last digits of the numbers. */
  alignsNumbers?: boolean;
}

/** Few enough to be laid out within a frame, and many enough for few blocks. */
const LIMITS = { lines: 250, letters: 20_000, lettersPerRow: 200 };
const FONT_SIZE = 12;
/**
 * Block heights and positions are multiples of this, so the text has to be styled with the same
 * value or the rows would drift away from their numbers.
 */
const LINE_HEIGHT = 18;

/** A screen full of text in the code font, with its lines numbered. One that no screen has room for is folded. */
export function CodeLines({ content, alignsNumbers = false }: CodeLinesProps) {
  const styles = getStyles(useTheme());
  const { blocks, longestRow } = cutLines(content, LIMITS);
  // The screen slides in with its first lines.
  const shownCount = useDeferredValue(blocks.length, 1);
  const layout = useTextBlocks(FONT_SIZE);
  const lineCount = blocks.reduce((count, block) => count + block.lineCount, 0);
  // Makes one column, with the longest row given in letters. Both columns take the same slice of
  // blocks, so neither gets ahead of the other while the deferred count catches up.
  const draw = (getText: (block: LineBlock) => string, longest: number, props: TextProps) =>
    blocks.slice(0, shownCount).map((block) => {
      // Positions go by rows and not by lines, as a folded line takes several rows. With 250 rows
      // above it, a block starts at 4500. The rows above also differ from block to block, which
      // makes them fit as keys.
      const { rowsAbove, rowCount, isFolded } = block;
      const height = rowCount * LINE_HEIGHT;
      // A folded block is never wider than 200 letters, however long its line. The numbers stay
      // far below that: 1200 lines make 4 digits.
      const letters = isFolded ? Math.min(longest, LIMITS.lettersPerRow) : longest;
      return (
        <Text
          key={rowsAbove}
          {...props}
          style={[props.style, layout.getStyle({ height, letters, isFolded })]}
        >
          {layout.isDrawn({ top: rowsAbove * LINE_HEIGHT, height }) && getText(block)}
        </Text>
      );
    });
  // A throttle of 16 ms lets the layout hear of the scrolling about once per frame at 60 Hz. The
  // numbers move to the right edge from ten lines on, since below that they all have one digit.
  return (
    <ScrollView contentContainerStyle={styles.page} onScroll={layout.onScroll} scrollEventThrottle={16}>
      <View style={[styles.numbers, lineCount >= 10 && styles.manyNumbers]} aria-hidden>
        {draw(writeNumbers, `${lineCount}`.length, {
          style: [styles.number, alignsNumbers && styles.aligned],
        })}
      </View>
      <ScrollView horizontal style={styles.scroll} contentContainerStyle={styles.code}>
        <View style={blocks.some(({ isFolded }) => isFolded) && layout.columnStyle}>
          {draw(
            ({ text, isFolded }) => (isFolded ? layout.fold(text, LIMITS.lettersPerRow) : text),
            longestRow,
            { style: styles.text, selectable: mayCopy() },
          )}
        </View>
      </ScrollView>
    </ScrollView>
  );
}

const writeNumbers = ({ firstLine, lineCount }: LineBlock): string =>
  Array.from({ length: lineCount }, (_, place) => firstLine + place).join("\n");

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => {
  // Shared by numbers and code. Together with the equal vertical padding of 4 in both columns, it
  // keeps each number beside its line.
  const line = { fontSize: FONT_SIZE, lineHeight: LINE_HEIGHT };
  // The page is at least as high as the screen's view, so the ground behind the numbers reaches
  // the bottom even under a short text.
  return {
    page: { flexDirection: "row", minHeight: "100%" },
    numbers: {
      alignItems: "center",
      paddingHorizontal: 6,
      paddingVertical: 4,
      borderRightWidth: StyleSheet.hairlineWidth,
      borderRightColor: changeOpacity(centerChannelColor, 0.15),
      backgroundColor: changeOpacity(centerChannelColor, 0.05),
    },
    manyNumbers: { alignItems: "flex-end" },
    // Whoever selects the code with the mouse doesn't want the numbers.
    number: { ...line, color: changeOpacity(centerChannelColor, 0.5), userSelect: "none" },
    aligned: { textAlign: "right" },
    scroll: { flex: 1 },
    code: { paddingHorizontal: 6, paddingVertical: 4 },
    text: { ...line, fontFamily: getCodeFont(), color: fadeText(centerChannelColor) },
  };
});
