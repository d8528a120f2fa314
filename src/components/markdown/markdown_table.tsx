/*
 * Draws a clipped preview of a markdown table and opens the whole table on another screen when
 * tapped. The rows arrive already drawn. Two layout callbacks measure the width that is visible
 * and the height that the previewed rows need, and from these and the row count follows whether a
 * fade at the right or at the bottom hints at more.
 */
import { type ReactNode, useState } from "react";
import { type LayoutChangeEvent, Pressable, View } from "react-native";
import { join } from "@/components/join";
import { useScreen } from "@/components/navigator/use_screen";
import { Surroundings, useSurroundings } from "@/components/surroundings";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { Fade } from "@/platform/views/fade";
import { useTapGuard } from "@/utils/tap_guard";

/**
 * The cells take their width from here too, so the computed table width and the real columns
 * agree.
 */
export const CELL_WIDTH = 100;

const MOST_HEIGHT = 300;
/** More don't fit into that height, unless they are blank. */
const MOST_ROWS = 10;

interface MarkdownTableProps {
  numColumns: number;
  rows: readonly ReactNode[];
}

/** As much of a table as fits into a post. A tap shows it whole. */
export function MarkdownTable({ numColumns, rows }: MarkdownTableProps) {
  const { push } = useScreen();
  const { onPermalinkPress } = useSurroundings();
  const { formatMessage } = useFormatter();
  const theme = useTheme();
  const styles = getStyles(theme);
  // Zero until the first layout; the right fade waits for a real width, else it would show before
  // anything is measured.
  const [width, setWidth] = useState(0);
  const [height, setHeight] = useState(0);
  // Five columns give 500. In a viewport measured at 360 the last 140 are cut off, and the right
  // fade appears.
  const tableWidth = numColumns * CELL_WIDTH;

  // The flag decides two things: with outer borders all rows are drawn, without them only the
  // first ten. The preview goes without because its viewport draws the right and bottom edge
  // itself, where the table is cut off.
  const renderRows = (hasOuterBorders = true) => (
    <View role="table" style={[styles.rows, hasOuterBorders && styles.closed]}>
      {join(hasOuterBorders ? rows : rows.slice(0, MOST_ROWS))}
    </View>
  );
  const title = formatMessage({ id: "mobile.routes.table", defaultMessage: "Table" });
  const open = useTapGuard(() =>
    push({
      screen: "Table",
      title,
      passProps: {
        // Links to posts lead where they would lead from here.
        renderRows: () => <Surroundings onPermalinkPress={onPermalinkPress}>{renderRows()}</Surroundings>,
        tableWidth,
      },
    }),
  );
  // The measured height covers the previewed rows only, so the count has to be asked as well:
  // twelve low rows may leave ten that measure 250, which is under 300, yet two are missing.
  const hasMoreRows = height > MOST_HEIGHT || rows.length > MOST_ROWS;
  const fade = [
    changeOpacity(theme.centerChannelColor, 0),
    changeOpacity(theme.centerChannelColor, 0.1),
  ] as const;
  return (
    // A group, as a button can't have the links of the cells in it.
    <Pressable
      role="group"
      accessible={false}
      accessibilityLabel={title}
      onPress={open}
      style={styles.touchable}
    >
      <View
        style={[styles.viewport, styles.closed, { maxWidth: tableWidth }]}
        onLayout={({ nativeEvent }: LayoutChangeEvent) => setWidth(nativeEvent.layout.width)}
      >
        <View
          style={{ width: tableWidth }}
          onLayout={({ nativeEvent }: LayoutChangeEvent) => setHeight(nativeEvent.layout.height)}
        >
          {renderRows(false)}
        </View>
        {width > 0 && tableWidth > width && <Fade colors={fade} isSideways style={styles.rightFade} />}
        {hasMoreRows && <Fade colors={fade} style={styles.bottomFade} />}
      </View>
    </Pressable>
  );
}

/**
 * `rows` has the left and top border, `closed` the right and bottom one, so the preview can put
 * the second pair on the viewport. The fades are positioned absolutely and take no room from the
 * rows.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  touchable: { alignSelf: "stretch" },
  viewport: { maxHeight: MOST_HEIGHT, overflow: "hidden" },
  rows: { borderLeftWidth: 1, borderTopWidth: 1, borderColor: changeOpacity(centerChannelColor, 0.2) },
  closed: { borderRightWidth: 1, borderBottomWidth: 1, borderColor: changeOpacity(centerChannelColor, 0.2) },
  rightFade: { position: "absolute", top: 0, right: 0, bottom: 0, width: 20 },
  bottomFade: { position: "absolute", left: 0, right: 0, bottom: 0, height: 20 },
}));
