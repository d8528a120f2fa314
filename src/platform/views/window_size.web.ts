/*
 * Hands listeners the size that the keyboard module works out, measured anew at each resize event
 * of the window.
 */
import { getWindowSize } from "./keyboard.web";
import type { WindowSize } from "./types/window_size";

export { getWindowSize };

export function addWindowSizeListener(listener: (size: WindowSize) => void): () => void {
  const report = () => listener(getWindowSize());
  window.addEventListener("resize", report);
  return () => window.removeEventListener("resize", report);
}
