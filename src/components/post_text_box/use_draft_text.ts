import { useLayoutEffect, useRef, useState } from "react";
import { saveDraft } from "@/actions/posts/drafts";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useAppEvent } from "@/components/use_app_event";
import { getDraft } from "@/selectors/drafts";
import type { DraftPlace } from "@/state/types/views";
import { createLiveText, type LiveText, useTextChange } from "@/utils/live_text";

const SAVE_DELAY_MS = 1000;

export interface DraftText {
  text: LiveText;
  /** Puts it into the state at once. */
  save: () => void;
}

/**
 * The text that is being written in a place. It goes into the state a second after the first key that isn't there yet,
 * or when the composer closes: each key would disturb the whole app. The place must stay the same for as long as the
 * view is mounted.
 */
export function useDraftText(place: DraftPlace): DraftText {
  const dispatch = useDispatch();
  const stored = useSelector((state) => getDraft(state, place).draft);
  const [text] = useState(() => createLiveText(stored));
  const saved = useRef(stored);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const save = () => {
    clearTimeout(timer.current);
    timer.current = undefined;
    const written = text.get().text;
    if (written !== saved.current) {
      saved.current = written;
      dispatch(saveDraft(place, written));
    }
  };
  useTextChange(text, () => {
    timer.current ??= setTimeout(save, SAVE_DELAY_MS);
  });

  // Others change a draft, too: a command that was refused comes back. What somebody is writing stays.
  useLayoutEffect(() => {
    const isReplaced = stored !== saved.current && text.get().text === saved.current;
    saved.current = stored;
    if (isReplaced) {
      text.set(stored);
    }
  }, [stored]);
  useAppEvent("save_drafts", save);
  useLayoutEffect(() => save, []);

  return { text, save };
}
