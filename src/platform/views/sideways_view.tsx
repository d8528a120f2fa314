import { ScrollView } from "react-native";
import type { SidewaysViewProps } from "./types/sideways_view";

/** A row that scrolls to the side where it is too long. */
export const SidewaysView = ({ style, ...props }: SidewaysViewProps) => (
  <ScrollView
    {...props}
    horizontal
    bounces={false}
    overScrollMode="never"
    showsHorizontalScrollIndicator={false}
    keyboardShouldPersistTaps="always"
    contentContainerStyle={style}
  />
);
