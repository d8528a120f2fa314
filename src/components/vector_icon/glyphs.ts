import glyphs from "@/components/vector_icon/glyphs.json";

/** Code points by name, for each icon font. An icon that is new to the app joins them with `npx tsx scripts/make_icon_data.ts`. */
export { glyphs };

export type IconType = keyof typeof glyphs;
export type IconName = { [Type in IconType]: Extract<keyof (typeof glyphs)[Type], string> }[IconType];

/** An icon as data, for rows and buttons that are given theirs. */
export interface Icon {
  type: IconType;
  name: IconName;
}

export function getGlyph(type: IconType, name: IconName): string {
  const codes: Readonly<Record<string, number>> = glyphs[type];
  const code = codes[name];
  return code === undefined ? "?" : String.fromCodePoint(code);
}
