import type { ReactNode } from "react";

export interface SvgProps {
  width: number;
  height: number;
  viewBox: string;
  "aria-hidden"?: boolean;
  children: ReactNode;
}

export interface PathProps {
  d: string;
  fill: string;
  fillRule?: "evenodd";
  stroke?: string;
  strokeWidth?: number;
  strokeLinecap?: "round";
  /** The lengths of lines and gaps in turn. */
  strokeDasharray?: string;
}
