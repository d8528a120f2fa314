import type { PanelPlace } from "./types/slide_up_panel";

/** A shorter drag is none. */
const SHORTEST_DRAG = 50;

/** Where the upper edge of the panel can rest, measured from the top of the window. */
export interface PanelPlaces {
  top: number;
  /** Where it opens. */
  middle: number;
  /** Out of sight. */
  closed: number;
}

export function getPanelPlaces(
  windowHeight: number,
  bottomMargin: number,
  { headerHeight = 0, initialPosition = 0.5, marginFromTop = 44 }: PanelPlace,
): PanelPlaces {
  const usable = windowHeight - headerHeight - bottomMargin;
  const visible = initialPosition <= 1 ? usable * initialPosition : initialPosition;
  return { top: marginFromTop, middle: usable - visible, closed: windowHeight };
}

/** Where the panel goes when the finger has let go of it, which has moved it down, or up if that is negative. */
export function findRest(
  places: PanelPlaces,
  last: keyof PanelPlaces,
  moved: number,
  allowStayMiddle: boolean,
): keyof PanelPlaces {
  if (allowStayMiddle && Math.abs(moved) < SHORTEST_DRAG) {
    return last;
  }
  if (moved < 0) {
    return "top";
  }
  return allowStayMiddle && places[last] + moved <= places.middle ? "middle" : "closed";
}

/** What a panel leaves free at its lower end where the system has something of its own. */
export const getBottomMargin = (bottomInset: number): number => (bottomInset > 0 ? 24 : 0);
