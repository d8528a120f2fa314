/*
 * Lays the suggestions for a search over its results: a list for people and places, and a calendar
 * for dates if that is enabled. Both work from the same writing and report to the same `settle`.
 * They also share the ref, so whoever passes on the keys needs just one.
 */
import { type Ref, type RefObject, useEffect } from "react";
import { StyleSheet, type TextInput, useWindowDimensions, View } from "react-native";
import { DateSuggestions } from "@/components/autocomplete/date_suggestions";
import { useAuthorSuggestions, usePlaceSuggestions } from "@/components/autocomplete/search_suggestions";
import { SuggestionCount } from "@/components/autocomplete/suggestion_count";
import { SuggestionList, type SuggestionListRef } from "@/components/autocomplete/suggestion_list";
import { getShownSections } from "@/components/autocomplete/suggestion_section";
import { useWriting } from "@/components/autocomplete/use_trigger";
import { useStore } from "@/components/store_hooks";
import { afterInteractions } from "@/platform/views/interactions";
import { filterPublicChannels } from "@/selectors/suggested_channels";
import { filterMembersInCurrentTeam } from "@/selectors/suggested_people";
import type { LiveText } from "@/utils/live_text";

interface SearchAutocompleteProps {
  ref?: Ref<SuggestionListRef>;
  text: LiveText;
  field: RefObject<TextInput | null>;
  enableDateSuggestion: boolean;
  /** How high the bar is below which the suggestions hang. */
  top: number;
}

/** Suggestions for the words of a search that say from whom, where and when. They lie over the results. */
export function SearchAutocomplete({ ref, text, field, enableDateSuggestion, top }: SearchAutocompleteProps) {
  const { getState } = useStore();
  const { height } = useWindowDimensions();
  const [writing, settle] = useWriting(text);
  // The calendar is not among the sections. It finds its own trigger, and the count therefore
  // covers the list alone.
  const sections = getShownSections([...useAuthorSuggestions(writing), ...usePlaceSuggestions(writing)]);
  // With thousands of them, the first key would have to wait for their order.
  useEffect(
    () =>
      afterInteractions(() => {
        // The results are dropped, for the calls are made only to have the work done early. That
        // helps as long as the selectors keep what they worked out. The state is read when the
        // callback runs, so it includes what arrived since mounting. What `afterInteractions`
        // returns becomes the cleanup of the effect.
        filterMembersInCurrentTeam(getState(), "");
        filterPublicChannels(getState(), "");
      }),
    [],
  );
  return (
    <View style={[styles.room, { top }]}>
      <SuggestionCount sections={sections} />
      {sections.length > 0 && (
        <SuggestionList
          ref={ref}
          sections={sections}
          text={text}
          field={field}
          maxHeight={height}
          onSettle={settle}
        />
      )}
      {enableDateSuggestion && (
        <DateSuggestions ref={ref} writing={writing} field={field} onSettle={settle} />
      )}
    </View>
  );
}

/**
 * Reaches from the bar to the bottom of the parent, even with nothing to suggest. With "box-none"
 * only its children take touches, so the results beneath can still be pressed and scrolled.
 */
const styles = StyleSheet.create({
  room: { position: "absolute", left: 0, right: 0, bottom: 0, pointerEvents: "box-none" },
});
