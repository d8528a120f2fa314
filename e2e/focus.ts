import type { Page } from "@playwright/test";

/** What screens, dialogs and open drawers have in common. */
export const LAYERS = ":is([role=main], [role=dialog], [role=alertdialog])[tabindex='-1']";

interface Stop {
  name: string;
  faults: string[];
  isKnown: boolean;
  hasArrows: boolean;
}

/** What somebody meets whom a key has brought to a thing. Nothing at the top of the page. */
function meetFocused(layers: string): Stop | undefined {
  const element = document.activeElement as
    | (HTMLElement & { computedName: string; computedRole: string })
    | null;
  if (!element || element === document.body || element.matches(layers)) {
    return undefined;
  }
  const { computedName, computedRole } = element;
  const showsFocus = (each: Element | null) => {
    const { outlineStyle = "none", outlineWidth = "" } = each ? getComputedStyle(each) : {};
    return outlineStyle !== "none" && Number.parseFloat(outlineWidth) > 0;
  };
  // A cursor tells enough, and so does the page in a frame.
  const showsItself = element.matches("textarea, input:not([type=radio], [type=range]), iframe");
  // What is on its way into sight, or cut off at an edge, needs to show only a part.
  const { left, top, width, height } = element.getClientRects()[0] ?? new DOMRect();
  const shares = [0.5, 0.1, 0.9];
  const isSeen = shares.some((across) =>
    shares.some((down) => {
      const hit = document.elementFromPoint(left + across * width, top + down * height);
      return element.contains(hit) || element.closest("label")?.contains(hit);
    }),
  );
  const isKnown = element.hasAttribute("data-met");
  element.setAttribute("data-met", "");
  return {
    name: `${computedRole} "${computedName.slice(0, 80)}"`,
    faults: [
      ...(computedName === "" ? [`has no name: ${element.outerHTML.slice(0, 200)}`] : []),
      ...(showsItself || showsFocus(element) || showsFocus(element.closest("[data-field]"))
        ? []
        : ["doesn't show that it has the focus"]),
      ...(isSeen && element.checkVisibility({ opacityProperty: true, visibilityProperty: true })
        ? []
        : ["can't be seen"]),
    ],
    isKnown,
    hasArrows: element.closest("[data-rows], [role=toolbar], [role=radiogroup], [role=menu]") !== null,
  };
}

/** Goes by keys to all that the page has, or to the first of many alike, and tells what is wrong with it. */
export async function findKeyFaults(page: Page): Promise<string[]> {
  const found = new Set<string>();
  const press = async (key: string) => {
    await page.keyboard.press(key);
    const first = await page.evaluate(meetFocused, LAYERS);
    let stop = first;
    // Rows that have just come are not drawn yet.
    for (let tries = 0; tries < 10 && stop && stop.faults.length > 0; tries += 1) {
      await page.waitForTimeout(50);
      stop = await page.evaluate(meetFocused, LAYERS);
    }
    for (const fault of stop?.faults ?? []) {
      found.add(`${stop?.name} ${fault}`);
    }
    return first;
  };
  await page.evaluate(() => {
    for (const element of document.querySelectorAll("[data-met]")) {
      element.removeAttribute("data-met");
    }
  });
  for (let stops = 0; stops < 40; stops += 1) {
    const stop = await press("Tab");
    if (stop?.isKnown) {
      break;
    }
    for (const arrow of stop?.hasArrows ? ["ArrowDown", "ArrowUp", "ArrowRight"] : []) {
      for (let steps = 0; steps < 4 && (await press(arrow))?.isKnown === false; steps += 1) {}
    }
  }
  return [...found];
}
