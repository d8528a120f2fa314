import { Path, Svg } from "@/platform/views/svg";

/** A face, open at its upper right, where a plus stands. */
const FACE =
  "M12.6 2.6a8 8 0 1 0 5.6 7.9M7 8.2v.6M12.6 8.2v.6M6.4 12.2c1 1.3 2 1.9 3.4 1.9s2.5-.6 3.5-1.9M18.6.9v6M15.6 3.9h6";

export const AddReactionIcon = ({ color }: { color: string }) => (
  <Svg width={23} height={20} viewBox="0 0 23 20" aria-hidden>
    <Path d={FACE} fill="none" stroke={color} strokeWidth={1.5} strokeLinecap="round" />
  </Svg>
);
