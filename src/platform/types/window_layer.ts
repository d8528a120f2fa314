import type { ReactNode } from "react";

export interface WindowLayerProps {
  /** What a screen reader calls it. */
  label: string;
  role?: "dialog" | "alertdialog";
  onBack: () => void;
  children: ReactNode;
}
