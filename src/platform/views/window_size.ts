/*
 * Reads the window's size from React Native and reports its changes, both cut down to plain width
 * and height. The function that adding a listener returns removes it.
 */
import { Dimensions, type ScaledSize } from "react-native";

import type { WindowSize } from "./types/window_size";

const sizeOf = ({ width, height }: ScaledSize): WindowSize => ({ width, height });

export function getWindowSize(): WindowSize {
  return sizeOf(Dimensions.get("window"));
}

export function addWindowSizeListener(listener: (size: WindowSize) => void): () => void {
  const subscription = Dimensions.addEventListener("change", ({ window }) => listener(sizeOf(window)));
  return () => subscription.remove();
}
