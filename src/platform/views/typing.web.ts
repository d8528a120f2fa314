import { readPressedKey } from "./pressed_key.web";

/*
 * What somebody types is meant for what they had before them when they began. Fields close, and screens make way for
 * others, under hands that go on. So the app gives the keys to nothing else until its user has pressed something, by which
 * they show that they have seen it.
 */

const FIELDS = "input, textarea, [contenteditable=true]";
const OPEN_FIELD = ":read-write";
/** What has the focus when nothing else does. */
const SCREENS = "body, [data-layer]";
/** The keys of an input method have no name. */
const LETTER = /^(?:.?|Backspace|Dead)$/u;
/** By a button, a list or a calendar. */
const ANSWERED = /^(?: |Enter|Arrow\w+)$/;

let isTyping = false;

/** To be called where the user has done something of which the page hears no press. */
export const endTyping = (): void => {
  isTyping = false;
};

/** To be called where the screens go without their user: who has the cursor in a field may be about to type. */
export const expectTyping = (): void => {
  isTyping ||= globalThis.document?.activeElement?.matches(FIELDS) ?? false;
};

function onKeyDown(event: KeyboardEvent): void {
  const key = readPressedKey(event);
  const element = event.target instanceof HTMLElement ? event.target : document.body;
  const isControl = !element.matches(`${FIELDS}, ${SCREENS}`);
  const isAnswered = isControl ? ANSWERED.test(key) : key === "Enter" && element.matches(OPEN_FIELD);
  if (isAnswered || key === "Escape") {
    endTyping();
  } else if (LETTER.test(key) && !isControl) {
    isTyping = true;
  }
}

export function followTyping(): () => void {
  const listening = new AbortController();
  const settings = { capture: true, signal: listening.signal };
  window.addEventListener("pointerdown", endTyping, settings);
  // A screen reader presses things without a pointer.
  window.addEventListener("click", endTyping, settings);
  window.addEventListener("keydown", onKeyDown, settings);
  // A notification leads here from outside the page.
  window.addEventListener("focus", ({ target }) => target === window && endTyping(), settings);
  return () => listening.abort();
}

/** Whether somebody goes on with what they had before them. */
export const isTypingOn = (): boolean => isTyping;

/** Whether the app may choose by itself where the next keys go. */
export function mayTakeFocus(): boolean {
  const { activeElement } = document;
  const isInField = activeElement?.matches(OPEN_FIELD) && !activeElement.closest("[inert]");
  return !isTyping && !isInField;
}
