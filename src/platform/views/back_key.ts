import { BackHandler } from "react-native";
import { countInput } from "./inputs";

/** Whether a press may take away what somebody has chosen or written. */
export const MAY_DISCARD = true;

/** The last to listen is asked first; an answer of true keeps the press from the others. */
export function onBackKey(handler: () => boolean): () => void {
  const subscription = BackHandler.addEventListener("hardwareBackPress", () => {
    countInput();
    return handler();
  });
  return () => subscription.remove();
}

/** How many presses the app can answer; only a browser has to know. */
export function expectBackPresses(_count: number): void {}
