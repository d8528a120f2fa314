import type { ReactNode } from "react";

/** What the page holds with which a single sign-on ends. */
export interface SignOnAnswer {
  cookies: ReadonlyMap<string, string>;
  text: string;
}

export interface SignOnPagesProps {
  /** Where the sign-on begins. */
  url: string;
  /** For the first request, where the app may add any. */
  headers: Record<string, string>;
  /** Runs in every page, where the app may. */
  script: string;
  onAddress: (url: string) => void;
  /** Whether the page at this address can hold the answer. No other page is read. */
  canAnswer: (url: string) => boolean;
  onAnswer: (answer: SignOnAnswer) => void;
  /** Stands here while a page loads. Pages with a window of their own can be called to the front. */
  renderWaiting: (showPages?: () => void) => ReactNode;
}
