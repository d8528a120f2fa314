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
  /** The field has lost the focus, also to another page. */
  leave: () => void;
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
  /** Undefined while the state has what was written on another page instead. */
  const saved = useRef<string | undefined>(stored);
  const lastStored = useRef(stored);
  /** Whether somebody has written here since they came to the field. */
  const isWriting = useRef(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const save = () => {
    clearTimeout(timer.current);
    timer.current = undefined;
    const written = text.get().text;
    // Whoever sends their text leaves the other page's to that one.
    const isOthers = saved.current === undefined && written === "";
    const isNew = written !== saved.current && !isOthers;
    saved.current = written;
    if (isNew) {
      dispatch(saveDraft(place, written));
    }
  };
  const leave = () => {
    isWriting.current = false;
    save();
  };
  useTextChange(text, () => {
    isWriting.current = true;
    timer.current ??= setTimeout(save, SAVE_DELAY_MS);
  });

  // Others change a draft, too: a command that was refused comes back, or another page goes on with it or sends it. But
  // what somebody is writing stays, and then the two pages have different texts.
  useLayoutEffect(() => {
    const written = text.get().text;
    const isSent = stored === "" && written === lastStored.current;
    const isKept = written !== saved.current || (isWriting.current && written !== "");
    lastStored.current = stored;
    if (stored === saved.current) {
      return;
    }
    if (isKept && !isSent) {
      saved.current = undefined;
    } else {
      saved.current = stored;
      text.set(stored);
      isWriting.current = false;
    }
  }, [stored]);
  useAppEvent("save_drafts", save);
  useLayoutEffect(() => save, []);

  return { text, save, leave };
}
