import {
  type Ref,
  type RefObject,
  useDeferredValue,
  useId,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import { ScrollView, type TextInput } from "react-native";
import { SuggestionGroup } from "@/components/autocomplete/suggestion_group";
import {
  findLikeliest,
  findPlace,
  findSuggestion,
  getPitch,
  NOWHERE,
  placeSections,
  type Suggestion,
  type SuggestionSection,
} from "@/components/autocomplete/suggestion_section";
import type { SettledPart } from "@/components/autocomplete/use_trigger";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { keepFocus } from "@/platform/views/keep_focus";
import { hasOwnKeyboard } from "@/platform/views/keyboard";
import { OptionsView } from "@/platform/views/options_view";
import { coversRows } from "@/platform/views/row_keys";
import type { FieldKeyHandler } from "@/platform/views/types/live_text_input";
import { type LiveText, useTextChange } from "@/utils/live_text";

const FIRST_REACH = 200;
/** Rows are drawn anew when the list has been scrolled so far. */
const SCROLL_STEP = 50;

export interface SuggestionListRef {
  /** What a key does here that was pressed in the text field. */
  handleKey: FieldKeyHandler;
}

interface SuggestionListProps {
  ref?: Ref<SuggestionListRef>;
  sections: readonly SuggestionSection[];
  text: LiveText;
  /** Where the text is written. The focus stays there. */
  field: RefObject<TextInput | null>;
  maxHeight: number;
  /** Called when something was chosen for a part of the text, or nothing is to be. */
  onSettle: (part: SettledPart) => void;
}

/**
 * What can take the place of something that is being written. It draws only the rows in sight by itself: with five
 * thousand people, the list library made each letter take 6 ms longer instead of 2, and it has no groups for screen
 * readers.
 */
export function SuggestionList({
  ref,
  sections: givenSections,
  text,
  field,
  maxHeight,
  onSettle,
}: SuggestionListProps) {
  const styles = getStyles(useTheme());
  const { formatMessage } = useFormatter();
  const listId = useId();
  const scroll = useRef<ScrollView>(null);
  const [top, setTop] = useState(0);
  const [moved, setMoved] = useState<Suggestion>();
  useTextChange(text, () => {
    setMoved(undefined);
    if (top !== 0) {
      setTop(0);
      scroll.current?.scrollTo({ y: 0, animated: false });
    }
  });

  // A few rows show with the character that was typed. More follow, for fingers that scroll.
  const reach = useDeferredValue(1.5 * maxHeight, Math.min(maxHeight, FIRST_REACH));
  const sections = placeSections(givenSections);
  const last = sections.at(-1);
  const count = last ? last.firstPlace + last.ids.length : 0;
  const chosen = moved ?? (hasOwnKeyboard() ? findLikeliest(sections) : undefined);
  const selectedPlace = chosen ? findPlace(sections, chosen) : NOWHERE;
  const selected = findSuggestion(sections, selectedPlace);
  const getOptionId = ({ section, id }: Suggestion) => `${listId}-${section.key}-${id}`;

  const choose = ({ section, id }: Suggestion) => {
    field.current?.focus();
    const trigger = section.match(text.get());
    if (trigger && section.onChoose) {
      text.replace(trigger, "");
      section.onChoose(id);
    } else if (trigger) {
      const completion = section.getCompletion(id);
      text.replace(trigger, completion);
      onSettle({ start: trigger.start, text: completion });
    }
  };
  const dismiss = () => {
    const [longest] = sections
      .flatMap(({ match }) => match(text.get()) ?? [])
      .sort((a, b) => a.start - b.start);
    if (longest) {
      onSettle(longest);
    }
  };
  const moveTo = (place: number) => {
    const suggestion = findSuggestion(sections, place);
    setMoved(suggestion);
    if (suggestion) {
      const { section } = suggestion;
      // Drawn before it can be seen.
      setTop(section.top + (place - section.firstPlace) * getPitch(section) - maxHeight / 2);
    }
  };
  useImperativeHandle(ref, () => ({
    handleKey(key) {
      if (key === "Escape") {
        dismiss();
        return true;
      }
      if (count > 0 && (key === "ArrowDown" || key === "ArrowUp")) {
        const step = key === "ArrowDown" ? 1 : -1;
        const place = selectedPlace === NOWHERE && step < 0 ? 0 : selectedPlace;
        moveTo((place + step + count) % count);
        return true;
      }
      if (selected) {
        choose(selected);
      }
      return selected !== undefined;
    },
  }));

  return (
    <OptionsView
      {...keepFocus}
      {...coversRows}
      field={field}
      selectedId={selected && getOptionId(selected)}
      isMoved={moved !== undefined}
      accessibilityLabel={formatMessage({ id: "suggestion.list", defaultMessage: "Suggestions" })}
      style={[styles.list, { maxHeight }]}
    >
      <ScrollView
        ref={scroll}
        keyboardShouldPersistTaps="always"
        scrollEventThrottle={16}
        onScroll={({ nativeEvent: { contentOffset } }) =>
          setTop(Math.round(contentOffset.y / SCROLL_STEP) * SCROLL_STEP)
        }
      >
        {sections.map((section) => (
          <SuggestionGroup
            key={section.key}
            section={section}
            from={top - maxHeight / 2}
            to={top + reach}
            selectedPlace={selectedPlace}
            count={count}
            getOptionId={getOptionId}
            onChoose={choose}
          />
        ))}
      </ScrollView>
    </OptionsView>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, centerChannelBg }) => ({
  list: {
    flexShrink: 1,
    borderWidth: 1,
    borderColor: changeOpacity(centerChannelColor, 0.2),
    backgroundColor: centerChannelBg,
  },
}));
