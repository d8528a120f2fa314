import type { KeyboardFrame } from "./types/keyboard";

/** A browser's own bars come and go as well, but are lower than this. */
const LOWEST_KEYBOARD = 120;

const fullHeights = new Map<number, number>();

/** What the visible part lacks of the greatest height seen at this width, which is the window without a keyboard. */
function getKeyboardFrame(): KeyboardFrame | undefined {
  const { innerWidth: width, innerHeight, visualViewport } = window;
  const top = (visualViewport?.offsetTop ?? 0) + (visualViewport?.height ?? innerHeight);
  const fullHeight = Math.max(fullHeights.get(width) ?? 0, innerHeight);
  fullHeights.set(width, fullHeight);
  const height = fullHeight - top;
  const isWriting = document.activeElement?.matches("input, textarea, [contenteditable=true]") ?? false;
  return isWriting && height >= LOWEST_KEYBOARD ? { height, top } : undefined;
}

/** Reports where the on-screen keyboard is, and nothing once it is hidden. */
export function addKeyboardListener(listener: (frame: KeyboardFrame | undefined) => void): () => void {
  let reported = getKeyboardFrame();
  const report = () => {
    const frame = getKeyboardFrame();
    if (frame?.top !== reported?.top) {
      reported = frame;
      listener(frame);
    }
  };
  const viewport = window.visualViewport ?? window;
  viewport.addEventListener("resize", report);
  return () => viewport.removeEventListener("resize", report);
}

export function dismissKeyboard(): void {
  if (document.activeElement instanceof HTMLElement) {
    document.activeElement.blur();
  }
}
