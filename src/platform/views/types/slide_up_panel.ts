import type { ReactElement, ReactNode, Ref } from "react";

export interface SlideUpPanelRef {
  closeWithAnimation(): void;
  scrollToTop(): void;
}

export interface PanelPlace {
  /** Of the window's height up to 1, else in points: how much of the panel can be seen at first. */
  initialPosition?: number;
  /** How near to the top of the window it can be pulled. */
  marginFromTop?: number;
  headerHeight?: number;
}

export interface SlideUpPanelProps extends PanelPlace {
  ref?: Ref<SlideUpPanelRef>;
  /** Stays above the content, which scrolls. */
  header?: ReactElement;
  /** How much of the window at its left side the panel keeps free. */
  widthBeside?: number;
  /** Otherwise every drag down closes the panel. */
  allowStayMiddle?: boolean;
  /** The panel has gone. */
  onRequestClose: () => void;
  children: ReactNode;
}
