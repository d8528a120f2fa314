/*
 * Fills the screen behind its children with the given colour, or with the theme's background when
 * that is missing or empty.
 */
import type { ReactNode } from "react";
import { View } from "react-native";
import { useTheme } from "@/components/use_theme";

interface ThemedScreenContainerProps {
  backgroundColor?: string;
  children: ReactNode;
}

export function ThemedScreenContainer({ backgroundColor, children }: ThemedScreenContainerProps) {
  const { centerChannelBg } = useTheme();
  return <View style={{ flex: 1, backgroundColor: backgroundColor || centerChannelBg }}>{children}</View>;
}
