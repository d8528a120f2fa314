import { StyleSheet, View } from "react-native";
import type { SidewaysViewProps } from "./types/sideways_view";

/** A row that scrolls to the side where it is too long. The toolkit's own takes two elements, and reports each move. */
export const SidewaysView = ({ style, ...props }: SidewaysViewProps) => (
  <View {...props} style={[styles.row, SCROLLS, style]} />
);

/** Only a browser knows these styles. */
const SCROLLS: object = {
  overflowX: "auto",
  overflowY: "hidden",
  overscrollBehaviorX: "contain",
};

const styles = StyleSheet.create({ row: { flexDirection: "row" } });
