import { readPressedKey } from "./pressed_key.web";

/** Long lists. The Tab key takes each as one stop, and the arrows lead from row to row and through every row. */
const LISTS = "[data-rows]";
const CONTROLS = "a[href], button, input, textarea, select, video, [tabindex]";
const UNUSABLE = ":disabled, [aria-disabled=true], [aria-hidden=true], [aria-hidden=true] *";
const COVERS = "[data-cover]";
/** These need the arrows themselves. */
const FIELDS = "input, textarea, select, video";

interface Control {
  element: HTMLElement;
  top: number;
  bottom: number;
}

type Extent = Omit<Control, "element">;

const isWithin = ({ top, bottom }: Extent, around: Extent): boolean =>
  (top + bottom) / 2 >= around.top && (top + bottom) / 2 <= around.bottom;

const isInSight = ({ top, bottom }: Extent, view: Extent): boolean => bottom > view.top && top < view.bottom;

/** For what lies over a list: the keys can't come to the rows beneath it. */
export const coversRows: object = { dataSet: { cover: true } };

function isCovered({ element }: Control): boolean {
  const { left, top, width, height } = element.getBoundingClientRect();
  return Boolean(document.elementFromPoint(left + width / 2, top + height / 2)?.closest(COVERS));
}

/** All that can be used in a list, as far as it is drawn. */
function findControls(list: HTMLElement): Control[] {
  const start = list.getBoundingClientRect().top - list.scrollTop;
  return (
    [...list.querySelectorAll<HTMLElement>(CONTROLS)]
      .filter((element) => !element.matches(UNUSABLE))
      .map((element) => {
        const { top, bottom } = element.getBoundingClientRect();
        return { element, top, bottom };
      })
      // What a list keeps for later lies above its beginning.
      .filter(({ top, bottom }) => top >= start && bottom > top)
  );
}

/** The first control of each row, from top to bottom: in the page they may stand in any order. */
function findRows(list: HTMLElement, controls: readonly Control[]): Control[] {
  const isOuter = ({ element }: Control) => {
    const around = element.parentElement?.closest(CONTROLS);
    return !around || around === list || !list.contains(around);
  };
  const rows: Control[] = [];
  for (const control of controls.filter(isOuter).sort((a, b) => a.top - b.top)) {
    const last = rows.at(-1);
    if (!last || !isWithin(control, last)) {
      rows.push(control);
    }
  }
  return rows;
}

/** Where the Tab key enters a list, or leaves it from; null for one whose rows are covered. */
function findStop(list: HTMLElement, isBack: boolean): Element | null | undefined {
  const { activeElement } = document;
  if (list.contains(activeElement)) {
    return activeElement;
  }
  const rows = findRows(list, findControls(list));
  const view = list.getBoundingClientRect();
  const inSight = rows.filter((row) => isInSight(row, view));
  const free = inSight.filter((row) => !isCovered(row));
  const here = free.find(({ element }) => element.matches("[aria-current]"));
  const next = here ?? free.at(isBack ? -1 : 0);
  return next?.element ?? (inSight.length > 0 ? null : rows[0]?.element);
}

/** Leaves the browser a single stop in each list, in time for its own answer to the key. */
function arrangeStops(isBack: boolean): void {
  for (const list of document.querySelectorAll<HTMLElement>(LISTS)) {
    const stop = list.closest("[inert]") ? undefined : findStop(list, isBack);
    if (stop !== undefined) {
      for (const element of [list, ...list.querySelectorAll<HTMLElement>(CONTROLS)]) {
        element.tabIndex = element === stop ? 0 : -1;
      }
    }
  }
}

const isScrolled = (element: Element): boolean =>
  element.scrollHeight > element.clientHeight + 1 && /auto|scroll/.test(getComputedStyle(element).overflowY);

/** What can only be read is a stop of its own, from which the keys scroll it. Not all browsers see to that. */
function offerTexts(): void {
  const layer = [...document.querySelectorAll<HTMLElement>("[data-layer]:not([inert])")].at(-1);
  for (const element of layer?.querySelectorAll<HTMLElement>("div") ?? []) {
    const isInList = element.parentElement?.closest(LISTS);
    if (!isInList && isScrolled(element) && findControls(element).length === 0) {
      element.tabIndex = 0;
      element.role ??= "region";
      element.ariaLabel ??= layer?.ariaLabel ?? null;
    }
  }
}

let isTabPressed = false;

/** Whether the Tab key is moving the focus, and not somebody who has chosen its new place. */
export const isTabbing = (): boolean => isTabPressed;

const isBackwards = (key: string): boolean => key === "ArrowUp" || key === "ArrowLeft";

function findNext(list: HTMLElement, from: Element, key: string): Control | undefined {
  const controls = findControls(list);
  const rows = findRows(list, controls);
  const view = list.getBoundingClientRect();
  const step = isBackwards(key) ? -1 : 1;
  const current = controls.find(({ element }) => element === from);
  const row = current && rows.find((each) => isWithin(current, each));
  if (key === "ArrowLeft" || key === "ArrowRight") {
    const stops = row ? controls.filter((control) => isWithin(control, row)) : [];
    return current && stops[stops.indexOf(current) + step];
  }
  if (!row || !isInSight(row, view)) {
    return rows.filter((each) => isInSight(each, view)).at(step === 1 ? 0 : -1);
  }
  // What is higher than the list is read to its end first.
  const isCut = step === 1 ? row.bottom > view.bottom + 1 : row.top < view.top - 1;
  return isCut ? undefined : rows[rows.indexOf(row) + step];
}

/** Lets the keyboard into long lists, and past them. */
export function leadThroughRows(): () => void {
  const press = (event: KeyboardEvent) => {
    const { target, shiftKey, altKey, ctrlKey, metaKey } = event;
    const key = readPressedKey(event);
    if (altKey || ctrlKey || metaKey) {
      return;
    }
    if (key === "Tab") {
      arrangeStops(shiftKey);
      offerTexts();
      isTabPressed = true;
      setTimeout(() => {
        isTabPressed = false;
      });
    }
    if (shiftKey || !key.startsWith("Arrow") || !(target instanceof HTMLElement) || target.matches(FIELDS)) {
      return;
    }
    const list = target.closest<HTMLElement>(LISTS);
    const next = list && findNext(list, target, key)?.element;
    if (next) {
      event.preventDefault();
      next.tabIndex = 0;
      next.focus({ preventScroll: true });
      next.scrollIntoView({ block: "nearest" });
    }
  };
  window.addEventListener("keydown", press, { capture: true });
  return () => window.removeEventListener("keydown", press, { capture: true });
}
