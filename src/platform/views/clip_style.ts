import type { ViewStyle } from "react-native";

/** Cuts off what lies outside a view, which nothing can scroll into sight. */
export const clipStyle: ViewStyle = { overflow: "hidden" };
