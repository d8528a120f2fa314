import { countInput } from "./inputs";
import { readPressedKey } from "./pressed_key.web";
import { endTyping } from "./typing.web";

/*
 * The browser's Back moves through the history, so the history holds one entry for every press that the app can
 * answer. Entries are added as screens open, which follows a tap: those that a page adds by itself are skipped
 * by the browser's button.
 */

/** Escape and the browser's Back are pressed for many reasons, and may not take away what somebody has made. */
export const MAY_DISCARD = false;

const handlers: (() => boolean)[] = [];
let wanted = 0;
let isTravelling = false;

const place = (): number => history.state?.place ?? 0;

const press = (): boolean => [...handlers].reverse().some((handler) => handler());

function travel(distance: number): void {
  if (distance !== 0) {
    isTravelling = true;
    history.go(distance);
  }
}

function settle(): void {
  if (isTravelling) {
    return;
  }
  for (let next = place() + 1; next <= wanted; next += 1) {
    history.pushState({ place: next }, "");
  }
  travel(wanted - place());
}

function onHistoryMove(): void {
  if (isTravelling) {
    isTravelling = false;
    settle();
    return;
  }
  const start = wanted;
  let isAnswered = true;
  countInput();
  endTyping();
  for (let presses = start - place(); presses > 0 && isAnswered; presses -= 1) {
    isAnswered = press();
  }
  if (isAnswered) {
    // By then the app has closed what the press was for. Each further move would undo a reload that has just begun.
    queueMicrotask(() => {
      // Entries that are still wanted lie ahead of us; new ones can only be added behind them.
      travel(Math.min(start, wanted) - place());
      settle();
    });
  } else {
    history.back();
    // Where no page lies before ours, we are still here.
    setTimeout(settle, 500);
  }
}

function onKeyDown(event: KeyboardEvent): void {
  if (readPressedKey(event) === "Escape") {
    // Whoever has the focus may use the key first.
    setTimeout(() => event.defaultPrevented || press());
  }
}

/** The last to listen is asked first; an answer of true keeps the press from the others. Escape counts too. */
export function onBackKey(handler: () => boolean): () => void {
  if (handlers.length === 0) {
    window.addEventListener("popstate", onHistoryMove);
    // Text fields keep their keys to themselves on the way up.
    window.addEventListener("keydown", onKeyDown, { capture: true });
  }
  handlers.push(handler);
  return () => {
    handlers.splice(handlers.indexOf(handler), 1);
  };
}

export function expectBackPresses(count: number): void {
  wanted = count;
  settle();
}
