/*
 * Builds the text key of a preference, joining category and name with two hyphens: "a" and "b"
 * give "a--b".
 */
import type { PreferenceRecord } from "@/model/types/preferences";

export function getPreferenceKey(category: string, name: string): string {
  return `${category}--${name}`;
}

export const getKeyOfPreference = ({ category, name }: Pick<PreferenceRecord, "category" | "name">): string =>
  getPreferenceKey(category, name);
