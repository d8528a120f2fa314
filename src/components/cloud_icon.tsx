import { Path, Svg } from "@/platform/views/svg";

/** A cloud with two eyes and a mouth that turns down, cut out of it. */
const DRAWING =
  "M57.5 18.2A22 22 0 0 0 15.4 14 16.6 16.6 0 0 0 16.6 47h40.6a14.4 14.4 0 0 0 .3-28.8z" +
  "M27 21.5a3 3 0 1 0 0 6 3 3 0 1 0 0-6zM45 21.5a3 3 0 1 0 0 6 3 3 0 1 0 0-6z" +
  "M36 30.5c-4.6 0-8.4 2.2-10.2 5.400a1.5 1.5 0 0 0 2.6 1.500c1.3-2.3 4.1-3.9 7.6-3.900s6.3 1.6 7.6 3.9" +
  "a1.5 1.5 0 0 0 2.6-1.500c-1.8-3.2-5.6-5.4-10.2-5.400z";

interface CloudIconProps {
  width: number;
  height: number;
  color: string;
}

export function CloudIcon({ width, height, color }: CloudIconProps) {
  return (
    <Svg width={width} height={height} viewBox="0 0 72 47" aria-hidden>
      <Path d={DRAWING} fillRule="evenodd" fill={color} />
    </Svg>
  );
}
