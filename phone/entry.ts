import { Navigator, type ScreenOptions } from "@/components/navigator/navigator";
import "@/shell/entry";

declare global {
  /** Lets the tests open what nothing in the app leads to. */
  var showScreen: (options: ScreenOptions) => Promise<void>;
}

globalThis.showScreen = (options) => Navigator.resetTo(options);
