import { useEffectEvent, useLayoutEffect } from "react";
import type { FieldText, WrittenText } from "@/platform/views/types/live_text_input";
import { createLiveValue } from "@/utils/live_value";
import { takeStep } from "@/utils/steps";

export interface TextRange {
  start: number;
  end: number;
}

/**
 * A text that somebody is writing. The field that shows it is one of several who change it: suggestions put a name
 * in the place of its first letters. Nobody is drawn anew for a key but who asks with `useLiveValue`.
 */
export interface LiveText extends FieldText {
  /** The cursor goes to the end unless told otherwise. */
  set(text: string, cursor?: number): void;
  /** Puts something in the place of a part, and the cursor behind it. */
  replace(range: TextRange, replacement: string): void;
}

export function createLiveText(initial = ""): LiveText {
  const value = createLiveValue<WrittenText>({ text: initial, cursor: initial.length });
  const set = (text: string, cursor = text.length) => {
    const present = value.get();
    if (text !== present.text || cursor !== present.cursor) {
      value.set({ text, cursor });
    }
  };
  return {
    get: value.get,
    subscribe: value.subscribe,
    set,
    type(text, cursor) {
      if (text !== value.get().text) {
        takeStep();
      }
      set(text, cursor);
    },
    replace({ start, end }, replacement) {
      const { text } = value.get();
      const before = text.slice(0, start) + replacement;
      set(before + text.slice(end), before.length);
    },
  };
}

/** Hears every change of the text, but not of the cursor alone. */
export function useTextChange({ get, subscribe }: LiveText, handler: (text: string) => void): void {
  const latest = useEffectEvent(handler);
  useLayoutEffect(() => {
    let last = get().text;
    return subscribe(() => {
      const { text } = get();
      if (text !== last) {
        last = text;
        latest(text);
      }
    });
  }, [get, subscribe]);
}
