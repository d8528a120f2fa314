/*
 * Offers a calendar while a search contains a word that takes a date. The outer component looks
 * for the trigger and mounts the inner one only when there is one, so the inner one can rely on
 * it. Keys arrive from the text field through the ref, and a chosen day is written back into the
 * text.
 */
import { type Ref, type RefObject, useImperativeHandle, useRef } from "react";
import { ScrollView, type TextInput, View } from "react-native";
import { Calendar, type CalendarRef } from "@/components/autocomplete/calendar";
import type { SuggestionListRef } from "@/components/autocomplete/suggestion_list";
import { type SettledPart, useTrigger, type Writing } from "@/components/autocomplete/use_trigger";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { matchDateMentionInSearch, type Trigger } from "@/model/suggestions/triggers";
import { keepFocus } from "@/platform/views/keep_focus";
import { coversRows } from "@/platform/views/row_keys";

interface DateSuggestionsProps {
  ref?: Ref<SuggestionListRef>;
  writing: Writing;
  field: RefObject<TextInput | null>;
  onSettle: (part: SettledPart) => void;
}

/** A calendar for the words of a search that say when. */
export function DateSuggestions(props: DateSuggestionsProps) {
  const trigger = useTrigger(props.writing, matchDateMentionInSearch);
  return trigger && <DateChoice {...props} trigger={trigger} />;
}

function DateChoice({
  ref,
  writing: { text },
  field,
  onSettle,
  trigger,
}: DateSuggestionsProps & { trigger: Trigger }) {
  const styles = getStyles(useTheme());
  const calendar = useRef<CalendarRef>(null);
  // Made anew in each render, so that Escape settles the trigger as it stands now. The result is
  // true for the two keys that are used here and false for the rest.
  useImperativeHandle(ref, () => ({
    handleKey(key) {
      if (key === "Escape") {
        onSettle(trigger);
      } else if (key === "ArrowDown") {
        calendar.current?.focus();
      }
      return key === "Escape" || key === "ArrowDown";
    },
  }));
  // For Escape on a day, where the focus is in the calendar and has to go back to the field.
  const leave = () => {
    field.current?.focus();
    onSettle(trigger);
  };
  const choose = (date: string) => {
    // Keeps everything up to the colon and drops what was typed after it: "on:2020" becomes "on:
    // 2020-03-05 ".
    const flag = trigger.text.slice(0, trigger.text.indexOf(":") + 1);
    const completion = `${flag} ${date} `;
    field.current?.focus();
    text.replace(trigger, completion);
    // Settles the new text, not the old trigger, because that is what now stands at this position.
    onSettle({ start: trigger.start, text: completion });
  };
  return (
    <View {...keepFocus} {...coversRows} style={styles.sheet}>
      <ScrollView keyboardShouldPersistTaps="always" contentContainerStyle={styles.content}>
        <Calendar ref={calendar} onDayPress={choose} onEscape={leave} />
      </ScrollView>
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor }) => ({
  sheet: {
    flexShrink: 1,
    borderBottomWidth: 1,
    borderBottomColor: changeOpacity(centerChannelColor, 0.2),
    backgroundColor: centerChannelBg,
  },
  content: { alignItems: "center" },
}));
