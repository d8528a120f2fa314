import { Path, Svg } from "@/platform/views/svg";

const BLUE = "#1875F0";

/** An upright sheet whose upper left corner is folded over. */
const PAGE =
  "M7.6 0H22a2 2 0 0 1 2 2v28a2 2 0 0 1-2 2H2a2 2 0 0 1-2-2V7.6zM8.4 2v5.4a1 1 0 0 1-1 1H2V30h20V2zM6.4 3.6 3.6 6.4h2.8z";

const row = (x: number, y: number, width: number, height = 1.4) => `M${x} ${y}h${width}v${height}h-${width}z`;

/** The teeth of a zip, from side to side. */
const TEETH = Array.from({ length: 13 }, (_, place) =>
  row(place % 2 === 0 ? 10 : 12, 10 + 1.5 * place, 2),
).join("");

const CONTENTS = {
  excel: `M4 14h16v13H4zM5.4 15.4v2.6h3.4v-2.6zm4.8 0v2.6h8.4v-2.6zM5.4 19.4v2.4h3.4v-2.4zm4.8 0v2.4h8.4v-2.4zM5.4 23.2v2.4h3.4v-2.4zm4.8 0v2.4h8.4v-2.4z`,
  generic: [row(11, 6, 8), ...[11, 14.5, 18, 21.5, 25].map((y) => row(5, y, 14))].join(""),
  pdf: "M10.9 12.2c1.5 0 1.7 2.3.9 4.6.7 1.5 1.6 2.7 2.7 3.6 2.2-.3 4.6-.2 4.6 1.4 0 2-2.8 1.7-5 .1-1.5.3-3 .7-4.4 1.3-1.3 2.3-2.6 3.9-3.9 3.9-.9 0-1.4-.8-1-1.7.5-1.2 2.1-2.2 4-3 .8-1.5 1.4-3.1 1.9-4.7-.8-2-1.3-5.5.2-5.5zm.1 1.5c-.3.5-.2 1.6.1 2.5.2-.9.2-2-.1-2.5zm.6 5-1.3 3 2.9-.8c-.6-.6-1.1-1.3-1.6-2.2zm4.3 2.9c.9.5 1.9.6 1.9.2 0-.3-.9-.4-1.9-.2zM7.7 24.4c-1 .6-1.7 1.2-1.9 1.7.5-.1 1.2-.8 1.9-1.7z",
  ppt: "M4 12h10v2H6v5H4zM7 15h10v2H9v5H7zM10 18h10v8H10zm1.6 1.6v4.8h6.8v-4.8z",
  zip: `M10 4h4v4h-4zM11.2 5.2v1.6h1.6V5.2z${TEETH}`,
};

const KINDS = new Map<string, keyof typeof CONTENTS>([
  ["csv", "excel"],
  ["pdf", "pdf"],
  ["ppt", "ppt"],
  ["pptx", "ppt"],
  ["xls", "excel"],
  ["xlsx", "excel"],
  ["zip", "zip"],
]);

interface FileDrawingProps {
  /** Without the dot, as the file has it. */
  extension: string;
  width: number;
  height: number;
}

/** A sheet that says what kind of file it stands for. */
export const FileDrawing = ({ extension, width, height }: FileDrawingProps) => (
  <Svg width={width} height={height} viewBox="0 0 24 32" aria-hidden>
    <Path fill={BLUE} fillRule="evenodd" d={PAGE + CONTENTS[KINDS.get(extension) ?? "generic"]} />
  </Svg>
);
