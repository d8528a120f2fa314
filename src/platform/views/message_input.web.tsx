import { useLayoutEffect, useRef } from "react";
import { StyleSheet, Text, TextInput, type TextStyle, useWindowDimensions, View } from "react-native";
import { useLiveTextInput } from "./live_text_input";
import type { MessageInputProps } from "./types/message_input";

/** More than fits into a field that still grows. */
const MEASURED_LENGTH = 2000;

/** Only a browser knows this style. */
const INVISIBLE: object = { visibility: "hidden" };

/** What changes in the field can't move anything around it. */
const CONTAINED: object = { contain: "strict" };

/** Of a text that is scrolled to its end, the upper edge cuts no line in two. */
const showWholeLines = (height: string, { paddingVertical = 0 }: TextStyle): object => ({
  maxHeight: `calc(${paddingVertical}px + round(down, ${height} - ${paddingVertical}px, 1lh))`,
});

/** Where a message is written: grows with its text. */
export function MessageInput({ ref, text, onKey, maxHeight, fills, style, ...props }: MessageInputProps) {
  const field = useLiveTextInput(ref, text, onKey);
  const measure = useRef<Text>(null);
  const { width } = useWindowDimensions();

  // A text area has no height of its own; the same text beneath it has.
  useLayoutEffect(() => {
    let measured: string | undefined;
    const resize = () => {
      const { text: written } = text.get();
      const area: unknown = ref.current;
      const element: unknown = measure.current;
      const isMeasured = written === measured || !(element instanceof HTMLElement);
      const fits = () => area instanceof HTMLTextAreaElement && area.scrollHeight <= area.clientHeight;
      // The whole page is laid out for a new height, which most characters don't need.
      if (isMeasured || (measured !== undefined && written.startsWith(measured) && fits())) {
        return;
      }
      measured = written;
      element.textContent = `${written.slice(0, MEASURED_LENGTH)}\u200b`;
    };
    resize();
    return text.subscribe(resize);
  }, [text, width, fills]);

  return (
    <View style={fills ? styles.filling : { maxHeight }}>
      <Text ref={measure} aria-hidden style={[style, INVISIBLE]} />
      <TextInput
        {...props}
        {...field}
        ref={ref}
        multiline
        numberOfLines={1}
        style={[
          style,
          styles.field,
          fills ? styles.top : styles.bottom,
          showWholeLines(fills ? "100%" : `${maxHeight}px`, style),
        ]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  filling: { height: "100%", overflow: "hidden" },
  field: {
    position: "absolute",
    left: 0,
    width: "100%",
    height: "100%",
    ...CONTAINED,
    outlineStyle: "solid",
    outlineWidth: 0,
  },
  top: { top: 0 },
  bottom: { bottom: 0 },
});
