/*
 * Covers its parent with rows of pulsing shapes until it is told to go. The outer component
 * decides whether the shapes are mounted at all, and keeps them after isShown has turned false so
 * that they can fade. The inner one runs two motions, a fade of the whole page and a pulse of the
 * rows, and the end of each drives the next step: the unmounting or the next half of the pulse.
 */
import { useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { LOADING } from "@/components/spinner";
import { changeOpacity } from "@/components/theme_helpers";
import { useLastDefined } from "@/components/use_last_defined";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { prefersReducedMotion } from "@/platform/device/reduced_motion";
import { MeasuredView } from "@/platform/views/measured_view";
import { MotionView } from "@/platform/views/motion_view";

/**
 * Only used to work out how many rows there are. The rows themselves flex to share the real
 * height.
 */
const ROW_HEIGHT = 100;
const PULSE_MS = 700;
const FADE_MS = 150;
/** Of the second and third line of text, row by row. */
const LINE_WIDTHS = [
  ["95%", "60%"],
  ["70%", "35%"],
  ["90%", "80%"],
] as const;

interface ChannelLoadingPlaceholderProps {
  /** Fades away when it turns false. */
  isShown?: boolean;
}

/** Rows of faint shapes in the place of posts that are on their way. */
export function ChannelLoadingPlaceholder({ isShown = true }: ChannelLoadingPlaceholderProps) {
  // The undefined in place of false is what lets the hook hold on to the last true, until forget
  // drops it at the end of the fade.
  const [isThere, forget] = useLastDefined(isShown || undefined);
  return isThere && <Shapes isShown={isShown} onRest={forget} />;
}

function Shapes({ isShown, onRest }: { isShown: boolean; onRest: () => void }) {
  const { formatMessage } = useFormatter();
  const { centerChannelBg, centerChannelColor } = useTheme();
  // The window's height gives the first render its rows; the measured height of the page then
  // takes over.
  const [height, setHeight] = useState(useWindowDimensions().height);
  // Each rest of the inner motion flips this, and the new pose starts the next 700 ms towards 0.4
  // or back to 1. With reduced motion there is no flip, so the rows stay at full opacity.
  const [isFaint, setIsFaint] = useState(false);
  const shape = { backgroundColor: changeOpacity(centerChannelColor, 0.2) };
  // Rounds to the nearest row: a height of 640 gives 6 rows and 660 gives 7.
  const rows = Array.from({ length: Math.round(height / ROW_HEIGHT) }, (_, place) => {
    // The fourth row starts over with the first pair of widths. The remainder is always a valid
    // index, so the empty list is there for the type alone.
    const widths = LINE_WIDTHS[place % LINE_WIDTHS.length] ?? [];
    return (
      <View key={place} style={styles.row}>
        <View style={[styles.picture, shape]} />
        <View style={styles.lines}>
          {["80%" as const, ...widths].map((width, line) => (
            <View key={line} style={[styles.line, shape, { width }]} />
          ))}
        </View>
      </View>
    );
  });
  return (
    <MotionView
      style={styles.page}
      pose={{ opacity: isShown ? 1 : 0 }}
      duration={FADE_MS}
      onRest={onRest}
      pointerEvents={isShown ? "auto" : "none"}
    >
      <MeasuredView
        accessibilityRole="progressbar"
        accessibilityLabel={formatMessage(LOADING)}
        style={[styles.page, { backgroundColor: centerChannelBg }]}
        onHeight={setHeight}
      >
        <MotionView
          style={styles.rows}
          pose={{ opacity: isFaint ? 0.4 : 1 }}
          from={{ opacity: 0.4 }}
          duration={PULSE_MS}
          onRest={() => prefersReducedMotion() || setIsFaint(!isFaint)}
        >
          {rows}
        </MotionView>
      </MeasuredView>
    </MotionView>
  );
}

/**
 * The page style serves both the fading view and the measured one inside it, so each fills its
 * parent.
 */
const styles = StyleSheet.create({
  page: { position: "absolute", inset: 0, overflow: "hidden" },
  rows: { flex: 1, paddingVertical: 10, gap: 10 },
  row: { flex: 1, flexDirection: "row", paddingHorizontal: 12 },
  picture: { width: 32, height: 32, borderRadius: 16 },
  lines: { flex: 1, marginLeft: 12, gap: 5 },
  line: { height: 14, borderRadius: 4 },
});
