import type { TextInput } from "react-native";
import type { KeyboardFrame } from "./types/keyboard";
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

const fullHeights = new Map<number, number>();

/** What the visible part lacks of the greatest height seen at this width, which is the window without a keyboard. */
function getKeyboardFrame(): KeyboardFrame | undefined {
  const { innerWidth: width, innerHeight, visualViewport } = window;
  const top = (visualViewport?.offsetTop ?? 0) + (visualViewport?.height ?? innerHeight);
  const fullHeight = Math.max(fullHeights.get(width) ?? 0, innerHeight);
  fullHeights.set(width, fullHeight);
  const height = fullHeight - top;
  return getWritingPlace() && height >= LOWEST_KEYBOARD ? { height, top } : undefined;
}

/** Reports where the on-screen keyboard is, and nothing once it is hidden. */
export function addKeyboardListener(listener: (frame: KeyboardFrame | undefined) => void): () => void {
  let reported: KeyboardFrame | undefined;
  // Once is enough: to ask for the window's size has the page laid out.
  if (fullHeights.size === 0) {
    getKeyboardFrame();
  }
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
  (matchMedia("(any-pointer: fine) and (any-hover: hover)").matches && !getKeyboardFrame());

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
