/*
 * Checks the arithmetic of where a panel can rest, and the choice among those places after a drag.
 */
import { expect, test } from "vitest";
import { findRest, getPanelPlaces } from "./panel_places";

test("a panel opens as far as it is told, in parts of the window or in points", () => {
  // Usable are 1037.5 - 37.5 = 1000, of which 0.55 show: the edge is at 1000 - 550 = 450, but for
  // rounding.
  const share = getPanelPlaces(1037.5, 0, { initialPosition: 0.55, headerHeight: 37.5 });
  expect(share).toMatchObject({ top: 44, closed: 1037.5 });
  expect(share.middle).toBeCloseTo(450);
  // Above 1 the position is in points: 800 - 24 - 300 = 476.
  expect(getPanelPlaces(800, 24, { initialPosition: 300, marginFromTop: 0 })).toEqual({
    top: 0,
    middle: 476,
    closed: 800,
  });
});

const places = { top: 44, middle: 400, closed: 800 };

// From the top, 44 + 300 = 344 is still above 400, while 44 + 400 = 444 is past it.
test.each([
  ["a short drag changes nothing", "middle", 49, true, "middle"],
  ["up from the middle", "middle", -60, true, "top"],
  ["up beyond the top", "middle", -700, true, "top"],
  ["down from the top to above the middle", "top", 300, true, "middle"],
  ["down from the top to below the middle", "top", 400, true, "closed"],
  ["down from the middle", "middle", 60, true, "closed"],
  ["a panel that can't stay goes down", "middle", 5, false, "closed"],
  ["a panel that can't stay goes up", "middle", -5, false, "top"],
] as const)("%s", (_title, last, moved, allowStayMiddle, rest) => {
  expect(findRest(places, last, moved, allowStayMiddle)).toBe(rest);
});
