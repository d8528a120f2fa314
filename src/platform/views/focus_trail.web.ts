import type { View } from "react-native";
import { hasOwnKeyboard } from "./keyboard.web";
import { mayTakeFocus } from "./typing.web";

/** Screens, and what covers them: for `data-layer`. Each can have the focus itself. */
const LAYERS = "[data-layer]";
/** In a list, what lies around something takes its place: its row, or else the list. */
const AROUND = "[data-rows], [data-rows] [tabindex]";
const FIELDS = "input, textarea";
const LONGEST_TRAIL = 50;

interface Stop {
  element: HTMLElement;
  /** From the nearest on. Of what has been taken away, nobody can tell any more where it was. */
  around: readonly HTMLElement[];
  /** The keyboard on the screen was closed here, and may not open again by itself. */
  isClosedField?: boolean;
}

/** What has had the focus, the latest last. So what led to something stands before all that is in it. */
let trail: readonly Stop[] = [];
/** Where the user is: what has the focus, or the layer in which nothing is to have it. */
let place: Element | null = null;
let isLost = false;

function listAround(element: HTMLElement): HTMLElement[] {
  const next = element.parentElement?.closest<HTMLElement>(AROUND);
  return next ? [next, ...listAround(next)] : [];
}

const isOutOfReach = (element: Element): boolean =>
  !element.isConnected || element.closest("[inert]") !== null;

const isHidden = (element: Element): boolean =>
  element.matches(":disabled") || element.getClientRects().length === 0;

function takeFocus(element: HTMLElement): boolean {
  element.focus({ preventScroll: true });
  return document.activeElement === element;
}

/** If what had the focus is gone, the latest stop that can still be reached gets it, or else the uppermost layer. */
function mend(): void {
  isLost ||= place !== null && isOutOfReach(place);
  const isBusy = place?.isConnected && place.closest("[aria-busy=true]") !== null;
  // What is only busy gets it back later.
  if (isLost && !isBusy) {
    const stops = trail
      .toReversed()
      .flatMap(({ element, around, isClosedField }) => [...(isClosedField ? [] : [element]), ...around]);
    const layers = [...document.querySelectorAll<HTMLElement>(LAYERS)].reverse();
    // What goes by itself, under typing hands, leaves their keys to nothing that would answer.
    [...(mayTakeFocus() ? stops : []), ...layers].some(takeFocus);
  }
}

function follow({ target }: FocusEvent): void {
  if (target instanceof HTMLElement) {
    const isOther = ({ element, around }: Stop) =>
      element !== target && [element, ...around].some((each) => each.isConnected);
    trail = [...trail.filter(isOther).slice(-LONGEST_TRAIL), { element: target, around: listAround(target) }];
    place = target;
    isLost = false;
  }
}

function leave({ target, relatedTarget }: FocusEvent): void {
  if (!(target instanceof HTMLElement)) {
    return;
  }
  const layer = target.closest(LAYERS);
  const isCovered = relatedTarget instanceof Element && relatedTarget.closest(LAYERS) !== layer;
  if (!isCovered && target.matches(FIELDS) && !hasOwnKeyboard()) {
    trail = trail.map((stop) => (stop.element === target ? { ...stop, isClosedField: true } : stop));
  }
  // Some browsers say so before they take an element away.
  queueMicrotask(() => {
    if (document.activeElement !== document.body) {
      return;
    }
    if (isOutOfReach(target) || isHidden(target)) {
      isLost = true;
      mend();
    } else {
      place = layer;
    }
  });
}

/** Takes a part of the page for left, though it stays in sight: the focus goes to what led there. */
export function leavePart(part: View | null): void {
  const element: unknown = part;
  if (element instanceof HTMLElement) {
    isLost ||= element.contains(place);
    trail = trail.filter((stop) => !element.contains(stop.element));
    // By then what had made way for this part is back.
    requestAnimationFrame(mend);
  }
}

/**
 * Whoever goes by keys is never sent to the top of the page: what closes, is deleted or gets out of reach leaves the
 * focus to what led there. This looks after the whole page, so that nothing that closes has to care.
 */
export function keepFocusInSight(): () => void {
  const observer = new MutationObserver(mend);
  observer.observe(document.body, { childList: true, subtree: true, attributeFilter: ["inert"] });
  document.addEventListener("focusin", follow);
  document.addEventListener("focusout", leave);
  return () => {
    observer.disconnect();
    document.removeEventListener("focusin", follow);
    document.removeEventListener("focusout", leave);
  };
}
