/*
 * Draws a tick in one colour. Its path lies on a grid of 12 by 12 that is scaled to the given
 * size.
 */
import { Path, Svg } from "@/platform/views/svg";

interface CheckMarkProps {
  width: number;
  height: number;
  color: string;
}

export const CheckMark = ({ width, height, color }: CheckMarkProps) => (
  <Svg width={width} height={height} viewBox="0 0 12 12" aria-hidden>
    <Path
      fill={color}
      d="M4.3 10.3c-.3 0-.5-.1-.7-.3L.5 6.8a.9.9 0 0 1 0-1.3.9.9 0 0 1 1.3 0l2.4 2.5 5.9-6a.9.9 0 0 1 1.3 0c.4.4.4 1 0 1.3L5 10a1 1 0 0 1-.7.3z"
    />
  </Svg>
);
