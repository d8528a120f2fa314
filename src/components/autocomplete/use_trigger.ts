import { useState } from "react";
import type { MatchTrigger, Trigger } from "@/model/suggestions/triggers";
import type { WrittenText } from "@/platform/views/types/live_text_input";
import { memoizeResult } from "@/selectors/memoize";
import { type LiveText, useTextChange } from "@/utils/live_text";
import { useLivePart } from "@/utils/live_value";

/** Calls for no suggestions as long as it stands there. */
export interface SettledPart {
  start: number;
  text: string;
}

/** A text that is being written, as suggestions see it. */
export interface Writing {
  text: LiveText;
  /** What was there before. A draft opens no list until somebody goes on with it. */
  found: WrittenText;
  settled: SettledPart | undefined;
}

/** Lets a part of the text be settled: something was chosen for it, or nothing is to be. */
export function useWriting(text: LiveText): [Writing, (part: SettledPart) => void] {
  const [found] = useState(text.get);
  const [settled, settle] = useState<SettledPart>();
  useTextChange(text, (written) => {
    if (settled && !written.startsWith(settled.text, settled.start)) {
      settle(undefined);
    }
  });
  return [{ text, found, settled }, settle];
}

/** What stands before the cursor and calls for suggestions of one kind. */
export function useTrigger({ text, found, settled }: Writing, match: MatchTrigger): Trigger | undefined {
  const [find] = useState(() => memoizeResult(match));
  const trigger = useLivePart(text, (written) => (written === found ? undefined : find(written)));
  const isSettled =
    trigger !== undefined &&
    settled !== undefined &&
    trigger.start >= settled.start &&
    trigger.start < settled.start + settled.text.length;
  return isSettled ? undefined : trigger;
}
