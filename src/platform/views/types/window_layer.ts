import type { ReactNode } from "react";

export interface WindowLayerProps {
  /** What a screen reader calls it. */
  label: string;
  role?: "dialog" | "alertdialog";
  /** The id of the text that a screen reader reads out as well when the layer opens. */
  describedBy?: string;
  onBack: () => void;
  children: ReactNode;
}
