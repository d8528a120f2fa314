/*
 * Describes the props for simple SVG drawings: a root with its size and view box, and filled paths
 * and circles inside it.
 */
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
  strokeLinejoin?: "round";
}

export interface CircleProps {
  cx: number;
  cy: number;
  r: number;
  fill: string;
}
