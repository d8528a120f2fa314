import type { ReactNode } from "react";
import { ScrollView } from "react-native";

interface LeastHeightProps {
  height: number;
  children: ReactNode;
}

/** Fills its place, however much there is in it. Where a keyboard leaves less than the height, one scrolls through that. */
export const LeastHeight = ({ height, children }: LeastHeightProps) => (
  <ScrollView
    keyboardShouldPersistTaps="handled"
    style={{ flex: 1 }}
    contentContainerStyle={{ height: "100%", minHeight: height }}
  >
    {children}
  </ScrollView>
);
