import { Navigator } from "@/components/navigator/navigator";
import type { ScreenName } from "@/components/navigator/screen_props";
// Starts the app. The name that does so elsewhere stands for the harness here.
import "../../src/shell/entry";

declare global {
  interface Window {
    openScreen: (screen: ScreenName) => void;
  }
}

/** Lets the tests open what nothing in the app leads to. */
export function offerScreens(): void {
  window.openScreen = (screen) => Navigator.push({ screen } as Parameters<typeof Navigator.push>[0]);
}
