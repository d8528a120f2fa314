/*
 * Draws one fixed vector path, scaled to the given width and height, filled with the given colour
 * and hidden from screen readers.
 */
import { Path, Svg } from "@/platform/views/svg";

interface ReplyIconProps {
  width: number;
  height: number;
  color: string;
}

const ARROW = "M-150.6 244.8v3.6c6.1.3 9.6 3.6 9.9 9.8-2.2-3.4-5.3-4.7-9.9-4.7v3.7l-6.6-6.2z";

/** An arrow that turns back. */
export function ReplyIcon({ width, height, color }: ReplyIconProps) {
  return (
    <Svg width={width} height={height} viewBox="-158 242 18 18" aria-hidden>
      <Path d={ARROW} fill={color} />
    </Svg>
  );
}
