/*
 * Works out the emoji suggestions for a colon and what follows it, and treats a plus before the
 * colon as a wish to react. Names come from the store, and the server is asked for custom ones
 * where these are enabled.
 */
import { autocompleteCustomEmojis } from "@/actions/posts/emojis";
import type { SuggestionSection } from "@/components/autocomplete/suggestion_section";
import { useServerAnswers } from "@/components/autocomplete/use_server_answers";
import { useTrigger, type Writing } from "@/components/autocomplete/use_trigger";
import { NamedEmoji } from "@/components/emoji_image/named_emoji";
import { useSelector } from "@/components/store_hooks";
import { getEmoticonName } from "@/model/emojis/emoji_utils";
import { matchEmoji } from "@/model/suggestions/triggers";
import { getEmojiSearch } from "@/selectors/emoji_search";
import { getSortedEmojiNames } from "@/selectors/emojis";
import { getConfig } from "@/selectors/general";
import type { StoreState } from "@/state/types/store";

const ROW_HEIGHT = 40;

/**
 * The setting is text, so it is compared with "true": the text "false" would count as true by
 * itself.
 */
const hasCustomEmojis = (state: StoreState) => getConfig(state).EnableCustomEmoji === "true";

/** Which emoji can be put into what is being written. A plus before the colon makes the choice a reaction. */
export function useEmojiSuggestions(
  writing: Writing,
  onReaction: (emojiName: string) => void,
): SuggestionSection[] {
  const trigger = useTrigger(writing, matchEmoji);
  const search = useSelector(getEmojiSearch);
  const allNames = useSelector(getSortedEmojiNames);
  const canAsk = useSelector(hasCustomEmojis);
  // The server gets no question when custom emoji are off or when nothing follows the colon yet.
  // Both cases become undefined.
  useServerAnswers((canAsk && trigger?.term) || undefined, autocompleteCustomEmojis);
  if (!trigger) {
    return [];
  }
  const { term, text } = trigger;
  const colonAndTerm = `:${term}`;
  // As in "at :30".
  const isNumber = /^\d+$/.test(term);
  // What stands before the colon. "+:smi" has the term "smi", so the last four characters go and
  // "+" remains; ":smi" leaves nothing. Only the plus adds `onChoose` to the section.
  const sign = text.slice(0, -colonAndTerm.length);
  return [
    {
      key: "emojis",
      ids: term === "" ? allNames : search(term),
      rowHeight: ROW_HEIGHT,
      renderRow: (name) => <NamedEmoji name={name} />,
      match: matchEmoji,
      isComplete: term === "" || isNumber || getEmoticonName(colonAndTerm) !== undefined,
      getCompletion: (name) => `${sign}:${name}: `,
      ...(sign === "+" && { onChoose: onReaction }),
    },
  ];
}
