import type { WindowSize } from "./types/window_size";

export function getWindowSize(): WindowSize {
  return { width: globalThis.innerWidth ?? 0, height: globalThis.innerHeight ?? 0 };
}

export function addWindowSizeListener(listener: (size: WindowSize) => void): () => void {
  const report = () => listener(getWindowSize());
  window.addEventListener("resize", report);
  return () => window.removeEventListener("resize", report);
}
