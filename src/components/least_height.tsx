import type { ReactNode } from "react";
import { ScrollView, View } from "react-native";

interface LeastHeightProps {
  height: number;
  children: ReactNode;
}

/** Fills its place. Where a keyboard leaves less than the height, one scrolls through that. */
export const LeastHeight = ({ height, children }: LeastHeightProps) => (
  <ScrollView keyboardShouldPersistTaps="handled" style={{ flex: 1 }} contentContainerStyle={{ flexGrow: 1 }}>
    <View style={{ flex: 1, minHeight: height }}>{children}</View>
  </ScrollView>
);
