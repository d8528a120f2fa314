import type { PathProps, SvgProps } from "./types/svg";

/** A drawing. The browser has these elements itself, which spares every status in a list some work. */
export const Svg = (props: SvgProps) => <svg {...props} />;
export const Path = (props: PathProps) => <path {...props} />;
