import { Navigator, type ScreenOptions } from "@/components/navigator/navigator";
import type { ScreenName } from "@/components/navigator/screen_props";
// Starts the app. The name that does so elsewhere stands for the harness here.
import "../../src/shell/entry";

declare global {
  interface Window {
    openScreen: (screen: ScreenName, options?: Omit<ScreenOptions, "screen">) => void;
  }
}

/** Lets the tests open what nothing in the app leads to. */
export function offerScreens(): void {
  window.openScreen = (screen, options) => Navigator.push({ ...options, screen } as ScreenOptions);
}
