import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { useDispatch, useSelector } from "react-redux";
import { saveDraft } from "@/actions/drafts";
import { useAppEvent } from "@/components/use_app_event";
import { type DraftPlace, getDraft } from "@/selectors/drafts";
import { SAVE_DRAFTS } from "@/state/constants/composer";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

const SAVE_DELAY_MS = 1000;

interface DraftText {
  /** What to draw. */
  text: string;
  /** What has been written so far, drawn or not. */
  getText: () => string;
  write: (text: string) => void;
  save: () => void;
}

/**
 * The text that is being written in a place. It goes into the state when the writing pauses or the composer
 * closes: each key would disturb the whole app. The place must stay the same for as long as the view is mounted.
 */
export function useDraftText(place: DraftPlace): DraftText {
  const dispatch = useDispatch<Dispatch>();
  const stored = useSelector((state: StoreState) => getDraft(state, place).draft);
  const [text, setText] = useState(stored);
  const written = useRef(stored);
  const saved = useRef(stored);

  const write = (next: string) => {
    written.current = next;
    setText(next);
  };
  const save = () => {
    if (written.current !== saved.current) {
      saved.current = written.current;
      dispatch(saveDraft(place, written.current));
    }
  };

  // Others change a draft, too: a command that was refused comes back. What somebody is writing stays.
  useLayoutEffect(() => {
    if (stored !== saved.current && written.current === saved.current) {
      write(stored);
    }
    saved.current = stored;
  }, [stored]);

  useEffect(() => {
    const timer = setTimeout(save, SAVE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [text]);
  useAppEvent(SAVE_DRAFTS, save);
  useLayoutEffect(() => save, []);

  return { text, getText: () => written.current, write, save };
}
