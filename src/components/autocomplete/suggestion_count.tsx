/*
 * Adds up the ids of all sections and has the total spoken as a translated message, so sections
 * with 3 and 4 ids count as 7.
 */
import type { SuggestionSection } from "@/components/autocomplete/suggestion_section";
import { SpokenText } from "@/components/spoken_text";
import { useFormatter } from "@/i18n/formatter_context";

/** Says that there are suggestions, and how many. */
export function SuggestionCount({ sections }: { sections: readonly SuggestionSection[] }) {
  const { formatMessage } = useFormatter();
  const count = sections.reduce((sum, { ids }) => sum + ids.length, 0);
  const message = { id: "suggestion.count", defaultMessage: "Suggestions: {count}" };
  // Without suggestions the text is empty, so a count of 0 is not spoken.
  return <SpokenText text={count > 0 ? formatMessage(message, { count }) : ""} />;
}
