import type { ViewStyle } from "react-native";

/** What is merely hidden still scrolls into sight when it gets the focus. */
export const clipStyle: ViewStyle = { ...({ overflow: "clip" } as object) };
