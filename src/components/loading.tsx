/*
 * Centres a spinner in the room that it gets; style comes after the defaults, so a caller can
 * override the flex of 1.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Spinner } from "@/components/spinner";

interface LoadingProps {
  size?: "small" | "large";
  color?: string;
  style?: StyleProp<ViewStyle>;
}

export function Loading({ size = "large", color = "grey", style }: LoadingProps) {
  return (
    <View style={[styles.center, style]}>
      <Spinner size={size} color={color} />
    </View>
  );
}

const styles = StyleSheet.create({ center: { flex: 1, alignItems: "center", justifyContent: "center" } });
