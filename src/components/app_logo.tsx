import { Path, Svg } from "@/platform/views/svg";

/** The mark of the app icon: a speech bubble with the initial cut out. */
const DRAWING =
  "M1800 140C800 140 0 800 0 1630c0 470 260 890 670 1160-20 260-130 490-310 670 400-20 740-160 1000-400 140 30 " +
  "290 50 440 50 1000 0 1800-660 1800-1480S2800 140 1800 140zM831 1112 1611 2432a220 220 0 0 0 378 0l780-1320a220 " +
  "220 0 0 0-378-224l-591 1000-591-1000a220 220 0 0 0-378 224z";

const DOT = "M1800 880a200 200 0 1 0 0 400 200 200 0 1 0 0-400z";

interface AppLogoProps {
  width: number;
  height: number;
  color: string;
  /** Of the dot over the initial, which only the large logo has. */
  dotColor?: string;
}

export function AppLogo({ width, height, color, dotColor }: AppLogoProps) {
  return (
    <Svg width={width} height={height} viewBox="0 0 3600 3600" aria-hidden>
      <Path d={DRAWING} fillRule="evenodd" fill={color} />
      {dotColor && <Path d={DOT} fill={dotColor} />}
    </Svg>
  );
}
