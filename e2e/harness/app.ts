import { Navigator, type ScreenOptions } from "@/components/navigator/navigator";
import type { ScreenName } from "@/components/navigator/screen_props";
import type { PostRecord } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import { sampleProps } from "../../phone/sample_props";
// Starts the app. The name that does so elsewhere stands for the harness here.
import "../../src/shell/entry";

declare global {
  interface Window {
    openScreen: (screen: ScreenName, options?: Omit<ScreenOptions, "screen">) => void;
    /** Shows the screen alone over the channel, and tells it what it needs. */
    openSample: (screen: ScreenName, post: PostRecord, user: UserRecord) => Promise<void>;
  }
}

/** The app opens them over what they belong to. */
const OVERLAYS: readonly ScreenName[] = [
  "ImagePreview",
  "LongPost",
  "OptionsModal",
  "Permalink",
  "PostOptions",
  "ReactionList",
];

/** Lets the tests open what nothing in the app leads to. */
export function offerScreens(): void {
  window.openScreen = (screen, options) => Navigator.push({ ...options, screen } as ScreenOptions);
  window.openSample = async (screen, post, user) => {
    await Navigator.dismissAllModals();
    const passProps = sampleProps(post, user)[screen];
    Navigator.showModal({
      screen,
      title: screen,
      passProps,
      overlay: OVERLAYS.includes(screen),
    } as ScreenOptions);
  };
}
