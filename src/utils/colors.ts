interface Color {
  red: number;
  green: number;
  blue: number;
  alpha: number;
}

/** Reads "#rgb", "#rrggbb", "rgb(…)" and "rgba(…)". */
function parseColor(color: string): Color | undefined {
  const text = color.trim();
  const digits = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(text)?.[1];
  if (digits) {
    const width = digits.length / 3;
    const [red = 0, green = 0, blue = 0] = [0, 1, 2].map((index) =>
      Number.parseInt(digits.slice(index * width, (index + 1) * width).repeat(3 - width), 16),
    );
    return { red, green, blue, alpha: 1 };
  }
  const parts = /^rgba?\(([^)]*)\)$/i.exec(text)?.[1]?.split(",").map(Number);
  const [red, green, blue, alpha = 1] = parts ?? [];
  if (red === undefined || green === undefined || blue === undefined || parts?.some(Number.isNaN)) {
    return undefined;
  }
  return { red, green, blue, alpha };
}

const formatColor = ({ red, green, blue, alpha }: Color) => `rgba(${red},${green},${blue},${alpha})`;

/** The color at an opacity between 0 and 1. A color that cannot be read, as in a user's own theme, stays as it is. */
export function changeOpacity(color: string, opacity: number): string {
  const parsed = parseColor(color);
  return parsed ? formatColor({ ...parsed, alpha: opacity }) : color;
}

/** For texts that matter less. Any paler, small letters are hard to read in some themes. */
export const fadeText = (color: string): string => changeOpacity(color, 0.8);

/** For the ground of forms and settings, on which fields and rows lie in the plain color. */
export const tintGround = (color: string): string => changeOpacity(color, 0.03);

/** The mix of two colors: the first at ratio 0, the second at ratio 1. */
export function blendColors(first: string, second: string, ratio: number): string {
  const from = parseColor(first);
  const to = parseColor(second);
  if (!from || !to) {
    return first;
  }
  const mix = (a: number, b: number) => a + (b - a) * ratio;
  return formatColor({
    red: Math.round(mix(from.red, to.red)),
    green: Math.round(mix(from.green, to.green)),
    blue: Math.round(mix(from.blue, to.blue)),
    alpha: mix(from.alpha, to.alpha),
  });
}
