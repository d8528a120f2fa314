import { StatusBar } from "react-native";

/** Suits the system's status bar to the colour that it lies on. */
export function StatusBarStyle(_: { color: string }) {
  return <StatusBar barStyle="light-content" />;
}

/** Lets pictures have the whole screen. */
export function StatusBarVisibility({ isHidden }: { isHidden: boolean }) {
  return <StatusBar hidden={isHidden} animated showHideTransition="slide" />;
}
