/*
 * Draws a paper plane in one colour, scaled from a 16 by 14 view box and hidden from screen
 * readers, so its button needs a label.
 */
import { Path, Svg } from "@/platform/views/svg";

interface PaperPlaneIconProps {
  width: number;
  height: number;
  color: string;
}

export function PaperPlaneIcon({ width, height, color }: PaperPlaneIconProps) {
  return (
    <Svg width={width} height={height} viewBox="0 0 16 14" aria-hidden>
      <Path
        fill={color}
        d="M.6 13.6a.5.5 0 0 1-.6-.6l1.3-4.9L9.8 7 1.3 5.9 0 1A.5.5 0 0 1 .7.4l15 6.1c.4.2.4.8 0 1z"
      />
    </Svg>
  );
}
