import type { ReactElement } from "react";

/** How long a screen takes to come or go. */
export const TRANSITION_MS = 220;

/** What the stack has to know of a screen to show it. */
export interface StackScreen {
  id: string;
  title: string;
  animation: "none" | "fade" | "slide" | "slide-up";
  /** Lets what lies beneath show through. */
  isOverlay: boolean;
  isModal: boolean;
  /** Takes only a part of a wide window, with what lies beneath around it. */
  isCard: boolean;
}

export interface ScreenStackProps {
  /** From the lowest to the uppermost. */
  screens: readonly StackScreen[];
  renderScreen: (id: string) => ReactElement;
  /** What a press beside a card does. */
  onPressBeside: () => void;
}
