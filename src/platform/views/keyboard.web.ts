import type { TextInput } from "react-native";
import type { KeyboardFrame } from "./types/keyboard";
import type { WindowSize } from "./types/window_size";
import { mayTakeFocus } from "./typing.web";

/** A browser's own bars come and go as well, but are lower than this. */
const LOWEST_KEYBOARD = 120;
const TEXT_FIELDS = "input, textarea, [contenteditable=true]";

/** Where the user is writing, if anywhere. */
function getWritingPlace(): HTMLElement | undefined {
  const { activeElement } = document;
  return activeElement instanceof HTMLElement && activeElement.matches(TEXT_FIELDS)
    ? activeElement
    : undefined;
}

interface PageKeyboard extends KeyboardFrame {
  /** How much of the page lies under it. */
  covered: number;
}

/** How high the page is without a keyboard, by its width. */
const fullHeights = new Map<number, number>();
let windowSize: WindowSize = { width: 0, height: 0 };
let keyboard: PageKeyboard | undefined;
/** How far an iPhone has moved what it shows of the page, so that one sees the field. */
let moved = 0;

/**
 * Most browsers make the page lower by the keyboard. Others lay it over the page, and only the part in sight gets lower.
 * That part gets smaller and moves, too, when somebody enlarges the page with two fingers.
 */
function look(): void {
  const { clientWidth: width, clientHeight: pageHeight } = document.documentElement;
  const sight = window.visualViewport ?? { width, height: pageHeight, offsetTop: 0 };
  const scale = width / sight.width;
  // At a desk, a lower window is just that.
  const mayBeLowered = getWritingPlace() && matchMedia("(pointer: coarse)").matches;
  const fullHeight = Math.max(pageHeight, (mayBeLowered && fullHeights.get(width)) || 0);
  fullHeights.set(width, fullHeight);
  windowSize = { width, height: fullHeight };

  const heightInSight = Math.min(pageHeight, Math.round(scale * sight.height));
  if (scale < 1.01) {
    moved = Math.round(sight.offsetTop);
  }
  const height = fullHeight - heightInSight;
  const top = Math.min(pageHeight, moved + heightInSight);
  keyboard = height >= LOWEST_KEYBOARD ? { height, top, covered: pageHeight - top } : undefined;
}

if (globalThis.document) {
  look();
  // Before all who ask for the window then.
  window.addEventListener("resize", look);
  window.visualViewport?.addEventListener("resize", look);
  window.visualViewport?.addEventListener("scroll", look);
}

/** With what a keyboard takes of it: a phone on which somebody writes has not been turned. */
export const getWindowSize = (): WindowSize => windowSize;

const getKeyboard = (): PageKeyboard | undefined => getWritingPlace() && keyboard;

/** Reports where the on-screen keyboard is, and nothing once it is hidden. */
export function addKeyboardListener(listener: (keyboard: PageKeyboard | undefined) => void): () => void {
  let reported: PageKeyboard | undefined;
  const report = () => {
    const current = getKeyboard();
    if (current?.height !== reported?.height || current?.covered !== reported?.covered) {
      reported = current;
      listener(current);
    }
  };
  const viewport = window.visualViewport ?? window;
  const listening = new AbortController();
  // An iPhone may tell of the keyboard before it has moved the page.
  for (const event of ["resize", "scroll"]) {
    viewport.addEventListener(event, report, { signal: listening.signal });
  }
  return () => listening.abort();
}

/** Only takes the focus where that hides a keyboard. Elsewhere the keys go on from it. */
export function dismissKeyboard(): void {
  if (!hasOwnKeyboard()) {
    getWritingPlace()?.blur();
  }
}

/** Brings the field in which the user writes back into sight, as far as it has left it. */
export const scrollToWritingPlace = (): void => getWritingPlace()?.scrollIntoView({ block: "nearest" });

/**
 * Whether the user writes with a keyboard that is not on the screen; any other one must not jump up by itself. A tablet
 * has one together with a touch pad. Some phones take their pen for that.
 */
export const hasOwnKeyboard = (): boolean =>
  !matchMedia("(pointer: coarse)").matches ||
  (matchMedia("(any-pointer: fine) and (any-hover: hover)").matches && !getKeyboard());

/** Moves the focus as soon as nothing keeps the element out of reach, such as a drawer that is closing. */
function focusOnceReachable(
  input: TextInput | HTMLElement | null | undefined,
  isWelcome = () => true,
): () => void {
  const focus = () => isWelcome() && input?.focus();
  const element: unknown = input;
  const barrier = element instanceof HTMLElement && element.closest("[inert]");
  if (!barrier) {
    focus();
    return () => {};
  }
  const observer = new MutationObserver(() => {
    observer.disconnect();
    focus();
  });
  observer.observe(barrier, { attributeFilter: ["inert"] });
  return () => observer.disconnect();
}

/** Lets the user write in a field to which they haven't gone themselves, unless they are writing elsewhere. */
export const offerField = (input: TextInput | null): (() => void) => focusOnceReachable(input, mayTakeFocus);
