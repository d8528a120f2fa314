import type { ReactElement } from "react";

export interface PicturePagerProps {
  pages: readonly {
    key: string;
    /** Only pictures zoom. */
    isPicture: boolean;
  }[];
  initialIndex: number;
  renderPage: (index: number) => ReactElement;
  onIndexChange: (index: number) => void;
  /** A tap that no second one follows, and that no view on the page has taken. */
  onSingleTap: () => void;
  /** The person has pushed the page out of the way, up or down. */
  onPullAway: () => void;
  /** For the buttons that a mouse needs. */
  previousLabel: string;
  nextLabel: string;
}

/** How far a page is pushed out of the way; more than this. */
export const PULL_AWAY_DISTANCE = 150;
