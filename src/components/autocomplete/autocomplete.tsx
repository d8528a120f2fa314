import type { Ref, RefObject } from "react";
import { StyleSheet, type TextInput, View } from "react-native";
import { useAtMentionSuggestions } from "@/components/autocomplete/at_mention_suggestions";
import { useChannelMentionSuggestions } from "@/components/autocomplete/channel_mention_suggestions";
import { useEmojiSuggestions } from "@/components/autocomplete/emoji_suggestions";
import { useSlashSuggestions } from "@/components/autocomplete/slash_suggestions";
import { SuggestionCount } from "@/components/autocomplete/suggestion_count";
import { SuggestionList, type SuggestionListRef } from "@/components/autocomplete/suggestion_list";
import { getShownSections } from "@/components/autocomplete/suggestion_section";
import { usePreparedLists } from "@/components/autocomplete/use_prepared_lists";
import { useWriting } from "@/components/autocomplete/use_trigger";
import type { LiveText } from "@/utils/live_text";

export const AUTOCOMPLETE_MAX_HEIGHT = 200;

interface AutocompleteProps {
  ref?: Ref<SuggestionListRef>;
  text: LiveText;
  field: RefObject<TextInput | null>;
  /** Whose members come first. */
  channelId: string;
  /** Takes an emoji that was chosen after a plus. */
  onReaction: (emojiName: string) => void;
  /** How high that is above which the suggestions lie. Without it, they take a place of their own. */
  bottom?: number;
}

/**
 * Suggestions for what is being written in a post. Above a text field they can lie over whatever is there, and belong
 * beside the field in the view that holds both: a phone gives no touches to what reaches beyond its parent.
 */
export function Autocomplete({ ref, text, field, channelId, onReaction, bottom }: AutocompleteProps) {
  const [writing, settle] = useWriting(text);
  usePreparedLists(channelId);
  const sections = getShownSections([
    ...useAtMentionSuggestions(writing, channelId),
    ...useChannelMentionSuggestions(writing),
    ...useEmojiSuggestions(writing, onReaction),
    ...useSlashSuggestions(writing),
  ]);
  return (
    <>
      <SuggestionCount sections={sections} />
      {sections.length > 0 && (
        // Above the field, two lines would meet.
        <View style={bottom === undefined ? styles.apart : [styles.above, { bottom: bottom - 1 }]}>
          <SuggestionList
            ref={ref}
            sections={sections}
            text={text}
            field={field}
            maxHeight={AUTOCOMPLETE_MAX_HEIGHT}
            onSettle={settle}
          />
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  apart: { flexShrink: 1 },
  above: {
    position: "absolute",
    top: 20,
    left: 0,
    right: 0,
    justifyContent: "flex-end",
    pointerEvents: "box-none",
  },
});
