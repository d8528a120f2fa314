/*
 * The role comes after the caller's props, so they can't replace it.
 */
import { View, type ViewProps } from "react-native";

export const MenuView = (props: ViewProps) => <View {...props} role="menu" />;
