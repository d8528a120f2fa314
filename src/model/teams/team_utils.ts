import type { TeamRecord } from "@/model/types/teams";
import { getCollator } from "@/utils/collation";

/** The comparator of teams by their names, for readers of the locale. */
export function sortTeamsWithLocale(locale: string): (a: TeamRecord, b: TeamRecord) => number {
  const collator = getCollator(locale);
  return (a, b) =>
    a.display_name === b.display_name
      ? collator.compare(a.name.toLowerCase(), b.name.toLowerCase())
      : collator.compare(a.display_name.toLowerCase(), b.display_name.toLowerCase());
}
