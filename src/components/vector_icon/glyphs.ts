// An icon that is new to the app gets in here with `npx tsx scripts/make_icon_data.ts`.
import glyphs from "@/components/vector_icon/glyphs.json";

type IconType = keyof typeof glyphs;
export type IconName<Type extends IconType> = Extract<keyof (typeof glyphs)[Type], string>;

/** An icon as data, for rows and buttons that are given theirs. */
export type Icon = { [Type in IconType]: { type: Type; name: IconName<Type> } }[IconType];

/** Settings of the build can name an icon that the app doesn't have. */
export function getGlyph({ type, name }: Icon): string {
  const codes: Readonly<Record<string, number>> = glyphs[type];
  const code = codes[name];
  return code === undefined ? "?" : String.fromCodePoint(code);
}
