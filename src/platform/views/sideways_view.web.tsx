import { PanResponder, StyleSheet, View } from "react-native";
import type { SidewaysViewProps } from "./types/sideways_view";

const SCROLL_START = 8;

/** As long as it scrolls, the finger is its own, and opens no drawer. One for all: only one is scrolled at a time. */
const { panHandlers } = PanResponder.create({
  onMoveShouldSetPanResponder({ currentTarget }, { dx }) {
    const row: unknown = currentTarget;
    return row instanceof Element && row.scrollWidth > row.clientWidth && Math.abs(dx) > SCROLL_START;
  },
  onPanResponderTerminationRequest: () => false,
});

/** A row that scrolls to the side where it is too long. The toolkit's own takes two elements, and reports each move. */
export const SidewaysView = ({ style, ...props }: SidewaysViewProps) => (
  <View {...props} {...panHandlers} style={[styles.row, SCROLLS, style]} />
);

/** Only a browser knows these styles. */
const SCROLLS: object = {
  overflowX: "auto",
  overflowY: "hidden",
  overscrollBehaviorX: "contain",
};

const styles = StyleSheet.create({ row: { flexDirection: "row" } });
