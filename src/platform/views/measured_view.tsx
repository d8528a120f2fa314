import { View } from "react-native";
import type { MeasuredViewProps } from "./types/measured_view";

/** A view that tells how high it is. */
export function MeasuredView({ onHeight, ...props }: MeasuredViewProps) {
  return <View {...props} onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)} />;
}
