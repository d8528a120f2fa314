/*
 * Divides the screen's width among the theme tiles and draws a single tile: a preview, the name of
 * the theme and, if it is selected, a check mark. The width from the hook is the room for a tile
 * with its surroundings, and the tile takes its own margins off it.
 */
import { Text, View } from "react-native";
import { CheckMark } from "@/components/drawings";
import { useSelector } from "@/components/store_hooks";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useScreenWidth } from "@/components/use_screen_width";
import { useTheme } from "@/components/use_theme";
import { ThemePreview } from "@/screens/theme_settings/theme_preview";
import { isLandscape, isTablet } from "@/selectors/device";
import type { ThemeEntry } from "@/selectors/themes";

interface ThemeTileProps {
  entry: ThemeEntry;
  /** The room for it. */
  width: number;
  selected: boolean;
  /** Where the Tab key comes to the tiles. */
  isStop: boolean;
  onPress: () => void;
}

/** Four tiles stand side by side where there is room, else two. */
export function useTileGrid(): { columns: number; width: number } {
  const width = useScreenWidth();
  const isWide = useSelector(isLandscape);
  // The selector hook has to come first: after the || it would be skipped whenever isWide is true,
  // and React needs the same hooks in each render.
  const hasRoom = useSelector(isTablet) || isWide;
  const columns = hasRoom ? 4 : 2;
  // A landscape width of 840 gives (840 - 40) / 4 = 200 for each tile, a portrait phone of 360
  // gives 180.
  return { columns, width: (isWide ? width - 40 : width) / columns };
}

/**
 * With a width of 200 the tile is 192 wide and its preview 172. The check mark lies beside the
 * faded view, not inside it, so it keeps its full strength.
 */
export function ThemeTile({ entry, width, selected, isStop, onPress }: ThemeTileProps) {
  const styles = getStyles(useTheme());
  return (
    <Touchable
      accessibilityRole="radio"
      aria-checked={selected}
      tabIndex={isStop ? 0 : -1}
      onPress={onPress}
      style={[styles.tile, { width: width - 8 }]}
      pressedStyle={{ opacity: 0.7 }}
    >
      <View>
        <View style={selected && styles.faded}>
          <ThemePreview theme={entry} width={width - 28} />
        </View>
        {selected && (
          <View style={styles.check}>
            <CheckMark width={14} height={14} color="#ffffff" />
          </View>
        )}
      </View>
      <Text style={styles.label}>{entry.type}</Text>
    </Touchable>
  );
}

const getStyles = makeStyleSheetFromTheme(({ buttonBg, centerChannelColor }) => ({
  tile: { alignItems: "center", paddingVertical: 12 },
  faded: { opacity: 0.5 },
  check: {
    position: "absolute",
    right: 10,
    bottom: 10,
    width: 28,
    height: 28,
    borderRadius: 14,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: buttonBg,
  },
  label: { marginTop: 8, fontSize: 15, color: centerChannelColor },
}));
