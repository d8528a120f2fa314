/*
 * Turns the emoji data into the picker's sections and finds where an emoji lies in the sheet.
 * Sections hold names only, and findInSheet leads from a name back to a category and a place
 * within it.
 */
import type { IconName } from "@/components/vector_icon/glyphs";
import { t } from "@/i18n/message";
import {
  CategoryNames,
  EmojiIndicesByAlias,
  EmojiIndicesByCategory,
  Emojis,
} from "@/model/emojis/emoji_data";
import type { SheetPlace } from "@/platform/views/types/emoji_grid";

/**
 * The keys are category names plus "recent". They are typed as any string, so the compiler does
 * not notice a category that has no icon.
 */
export const SECTION_ICONS: Readonly<Record<string, IconName<"fontawesome">>> = {
  activity: "futbol-o",
  custom: "at",
  flags: "flag-o",
  foods: "cutlery",
  nature: "leaf",
  objects: "lightbulb-o",
  people: "smile-o",
  places: "plane",
  recent: "clock-o",
  symbols: "heart-o",
};

export const SECTION_TITLES: Readonly<Record<string, string>> = {
  activity: t("mobile.emoji_picker.activity"),
  custom: t("mobile.emoji_picker.custom"),
  flags: t("mobile.emoji_picker.flags"),
  foods: t("mobile.emoji_picker.foods"),
  nature: t("mobile.emoji_picker.nature"),
  objects: t("mobile.emoji_picker.objects"),
  people: t("mobile.emoji_picker.people"),
  places: t("mobile.emoji_picker.places"),
  recent: t("mobile.emoji_picker.recent"),
  symbols: t("mobile.emoji_picker.symbols"),
};

interface NamedSection {
  key: string;
  names: readonly string[];
}

/**
 * An emoji with several aliases appears once, under its first. An unknown category or index adds
 * nothing.
 */
const getNames = (category: string): string[] =>
  (EmojiIndicesByCategory.get(category) ?? []).flatMap((index) => Emojis[index]?.aliases[0] ?? []);

/** What has been used last comes first, the server's own emoji last. */
export function getEmojiSections(recent: readonly string[], custom: readonly string[]): NamedSection[] {
  const sections = CategoryNames.map((key) => ({ key, names: key === "custom" ? custom : getNames(key) }));
  return recent.length > 0 ? [{ key: "recent", names: recent }, ...sections] : sections;
}

/**
 * Strings the categories together, so that an emoji's index finds its place directly. This needs
 * the indices to run on from 0 in category order: after a category of 3, index 4 is place 1 of the
 * next.
 */
const sheetPlaces: SheetPlace[] = [...EmojiIndicesByCategory].flatMap(([category, indices]) =>
  indices.map((_, index) => ({ category, index })),
);

/** Nothing for an emoji that users have made. */
export const findInSheet = (name: string): SheetPlace | undefined =>
  sheetPlaces[EmojiIndicesByAlias.get(name) ?? -1];
