import { Path, Svg } from "@/platform/views/svg";

interface DrawingProps {
  width: number;
  height: number;
  color: string;
}

/** A drawing in one colour. What lies within an outline is cut out of it. */
const makeDrawing =
  (viewBox: string, outlines: string) =>
  ({ width, height, color }: DrawingProps) => (
    <Svg width={width} height={height} viewBox={viewBox} aria-hidden>
      <Path d={outlines} fillRule="evenodd" fill={color} />
    </Svg>
  );

export const CheckMark = makeDrawing(
  "0 0 12 12",
  "M4.3 10.3c-.3 0-.5-.1-.7-.3L.5 6.8a.9.9 0 0 1 0-1.3.9.9 0 0 1 1.3 0l2.4 2.5 5.9-6a.9.9 0 0 1 1.3 0c.4.4.4 1 0 1.3L5 10a1 1 0 0 1-.7.3z",
);

/** With two eyes and a mouth that turns down. */
export const CloudIcon = makeDrawing(
  "0 0 72 47",
  "M57.5 18.2A22 22 0 0 0 15.4 14 16.6 16.6 0 0 0 16.6 47h40.6a14.4 14.4 0 0 0 .3-28.8z" +
    "M27 21.5a3 3 0 1 0 0 6 3 3 0 1 0 0-6zM45 21.5a3 3 0 1 0 0 6 3 3 0 1 0 0-6z" +
    "M36 30.5c-4.6 0-8.4 2.2-10.2 5.400a1.5 1.5 0 0 0 2.6 1.500c1.3-2.3 4.1-3.9 7.6-3.900s6.3 1.6 7.6 3.9" +
    "a1.5 1.5 0 0 0 2.6-1.500c-1.8-3.2-5.6-5.4-10.2-5.400z",
);

export const PaperPlaneIcon = makeDrawing(
  "0 0 16 14",
  "M.6 13.6a.5.5 0 0 1-.6-.6l1.3-4.9L9.8 7 1.3 5.9 0 1A.5.5 0 0 1 .7.4l15 6.1c.4.2.4.8 0 1z",
);

/** An arrow that turns back. */
export const ReplyIcon = makeDrawing(
  "-158 242 18 18",
  "M-150.6 244.8v3.6c6.1.3 9.6 3.6 9.9 9.8-2.2-3.4-5.3-4.7-9.9-4.7v3.7l-6.6-6.2z",
);
