/*
 * Draws a search field with a clear and a cancel button over a text that the caller owns. Typing
 * goes into that text through `useLiveTextInput`; the bar itself remains in charge of whether a
 * search is active. Focus, or text that arrives while the field has it, starts a search, and the
 * cancel button, Escape or the ref ends it. Cancelling leaves the text as it is: emptying it is up
 * to `onCancelButtonPress`.
 */
import { type ReactNode, type Ref, type RefObject, useImperativeHandle, useRef, useState } from "react";
import { StyleSheet, Text, TextInput, type TextInputProps, View } from "react-native";
import { changeOpacity } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { focusFrame } from "@/platform/views/focus_frame";
import { leavePart } from "@/platform/views/focus_trail";
import { hasOwnKeyboard } from "@/platform/views/keyboard";
import { useLiveTextInput } from "@/platform/views/live_text_input";
import { isTabbing } from "@/platform/views/row_keys";
import type { FieldKeyHandler } from "@/platform/views/types/live_text_input";
import { type LiveText, useTextChange } from "@/utils/live_text";
import { useLivePart } from "@/utils/live_value";

/**
 * `blur` takes the focus away but leaves the search active, with its cancel button; `cancel` ends
 * both.
 */
export interface SearchBarRef {
  focus(): void;
  blur(): void;
  /** What the cancel button does. */
  cancel(): void;
}

interface SearchBarProps extends Pick<TextInputProps, "autoCapitalize"> {
  ref?: Ref<SearchBarRef>;
  text: LiveText;
  /** The text field itself, for suggestions, which get its keys first. */
  input?: RefObject<TextInput | null>;
  /**
   * Returns true for a key it has dealt with, which the bar then leaves alone.
   */
  onKey?: FieldKeyHandler;
  /** Called when somebody comes to search, and not only past the field on their way with the Tab key. */
  onStart?: () => void;
  /** The search key of the keyboard. */
  onSearchButtonPress?: (text: string) => void;
  onCancelButtonPress?: () => void;
  /** "Search" unless told otherwise. */
  placeholder?: string;
  inputHeight?: number;
  fontSize?: number;
  /** Of all that the bar shows; it is drawn for a navigation bar unless told otherwise. */
  color?: string;
  /** Stands before the field and makes way for it during a search. */
  leftComponent?: ReactNode;
}

/** A search field on a navigation bar. Whoever owns the text does the searching. */
export function SearchBar({
  ref,
  text,
  input: givenInput,
  onKey,
  onSearchButtonPress,
  onCancelButtonPress,
  placeholder,
  inputHeight = 33,
  fontSize = 15,
  color: givenColor,
  leftComponent,
  autoCapitalize = "none",
  onStart,
}: SearchBarProps) {
  const { sidebarHeaderTextColor } = useTheme();
  const color = givenColor ?? sidebarHeaderTextColor;
  const dimmed = changeOpacity(color, 0.7);
  const { formatMessage } = useFormatter();
  // Goes back to false in `cancel` alone. Losing the focus doesn't end a search, so the cancel
  // button stays while somebody is busy elsewhere on the screen.
  const [isActive, setIsActive] = useState(false);
  const ownInput = useRef<TextInput>(null);
  // The own ref is made even when one is given, because a hook can't be called conditionally.
  const input = givenInput ?? ownInput;
  const isEmpty = useLivePart(text, (written) => written.text === "");
  const label = placeholder ?? formatMessage({ id: "search_bar.search", defaultMessage: "Search" });

  const frame = useRef<View>(null);
  // Focusing the field again during a search comes through here too, so `onStart` must bear
  // repeated calls.
  const start = () => {
    setIsActive(true);
    onStart?.();
  };
  // Catches what `onFocus` lets pass: somebody tabs into the empty field and then types. Text that
  // is set while the field has no focus starts nothing.
  useTextChange(text, (written) => {
    if (written !== "" && !isActive && input.current?.isFocused()) {
      start();
    }
  });
  // The owner hears of it last, when the field has already been told to give up the focus.
  const cancel = () => {
    leavePart(frame.current);
    input.current?.blur();
    setIsActive(false);
    onCancelButtonPress?.();
  };
  // The owner's handler goes first. If suggestions take an Escape to close themselves, the search
  // goes on, and the next Escape that they leave alone cancels it.
  const field = useLiveTextInput(input, text, (key) => {
    if (onKey?.(key)) {
      return true;
    }
    if (key === "Escape") {
      cancel();
      return true;
    }
    return false;
  });
  // Without a list of dependencies the handle is renewed on every render, so its `cancel` calls
  // the current `onCancelButtonPress`.
  useImperativeHandle(ref, () => ({
    focus: () => input.current?.focus(),
    blur: () => input.current?.blur(),
    cancel,
  }));

  return (
    <View style={styles.bar} accessibilityRole="search">
      {leftComponent && <View style={isActive && styles.hidden}>{leftComponent}</View>}
      <View
        ref={frame}
        {...focusFrame}
        style={[
          styles.field,
          // Any more of the text's own colour, and the text fades into it.
          { height: inputHeight, backgroundColor: changeOpacity(color, 0.1) },
        ]}
      >
        <VectorIcon type="ion" name="md-search" size={18} style={{ color: dimmed }} />
        <TextInput
          ref={input}
          accessibilityLabel={label}
          autoCorrect={false}
          {...field}
          onFocus={() => {
            // Tabbing into an empty field isn't a search yet. A tap is, and so is tabbing into a
            // field that already says "cat".
            if (!isTabbing() || text.get().text !== "") {
              start();
            }
          }}
          onSubmitEditing={() => onSearchButtonPress?.(text.get().text)}
          blurOnSubmit={!hasOwnKeyboard()}
          placeholder={label}
          placeholderTextColor={dimmed}
          selectionColor={dimmed}
          autoCapitalize={autoCapitalize}
          returnKeyType="search"
          underlineColorAndroid="transparent"
          disableFullscreenUI
          style={[styles.input, { color, fontSize }]}
        />
        {!isEmpty && (
          <Touchable
            label={{ id: "search_bar.clear", defaultMessage: "Clear" }}
            onPress={() => {
              // Clearing isn't cancelling: the field gets the focus back for the next words.
              text.set("");
              input.current?.focus();
            }}
            hitSlop={8}
            style={styles.clear}
          >
            <VectorIcon type="ion" name="md-close-circle" size={18} style={{ color: dimmed }} />
          </Touchable>
        )}
      </View>
      {isActive && (
        <Touchable onPress={cancel} style={styles.cancel}>
          <Text style={[styles.cancelTitle, { color }]}>
            {formatMessage({ id: "mobile.post.cancel", defaultMessage: "Cancel" })}
          </Text>
        </Touchable>
      )}
    </View>
  );
}

/**
 * `minWidth: 0` lets the input become narrower than a browser's default for it, which leaves room
 * for the buttons beside it.
 */
const styles = StyleSheet.create({
  bar: { flex: 1, flexDirection: "row", alignItems: "center", gap: 8, paddingHorizontal: 10 },
  field: { flex: 1, flexDirection: "row", alignItems: "center", paddingLeft: 10, borderRadius: 6 },
  input: {
    flex: 1,
    alignSelf: "stretch",
    minWidth: 0,
    paddingVertical: 0,
    paddingHorizontal: 8,
    outlineStyle: "solid",
    outlineWidth: 0,
  },
  clear: { alignSelf: "stretch", justifyContent: "center", paddingHorizontal: 10 },
  cancel: { minHeight: 44, justifyContent: "center", paddingHorizontal: 4 },
  /** Can still have the focus back. */
  hidden: { display: "none" },
  cancelTitle: { fontSize: 15 },
});
