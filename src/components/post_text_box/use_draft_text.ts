import { useLayoutEffect, useRef } from "react";
import { useDispatch, useSelector } from "react-redux";
import { saveDraft } from "@/actions/posts/drafts";
import { useAppEvent } from "@/components/use_app_event";
import { SAVE_DRAFTS } from "@/model/constants/composer";
import { type DraftPlace, getDraft } from "@/selectors/drafts";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

const SAVE_DELAY_MS = 1000;

interface DraftText {
  getText: () => string;
  setText: (text: string) => void;
  save: () => void;
}

/**
 * The text that is being written in a place. It goes into the state when the writing pauses or the composer
 * closes: each key would disturb the whole app. The place must stay the same for as long as the view is mounted.
 */
export function useDraftText(place: DraftPlace, onReplaced: (text: string) => void): DraftText {
  const dispatch = useDispatch<Dispatch>();
  const stored = useSelector((state: StoreState) => getDraft(state, place).draft);
  const written = useRef(stored);
  const saved = useRef(stored);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const save = () => {
    clearTimeout(timer.current);
    if (written.current !== saved.current) {
      saved.current = written.current;
      dispatch(saveDraft(place, written.current));
    }
  };
  const setText = (text: string) => {
    written.current = text;
    clearTimeout(timer.current);
    timer.current = setTimeout(save, SAVE_DELAY_MS);
  };

  // Others change a draft, too: a command that was refused comes back. What somebody is writing stays.
  useLayoutEffect(() => {
    const isUntouched = written.current === saved.current;
    if (stored !== saved.current && isUntouched) {
      written.current = stored;
      onReplaced(stored);
    }
    saved.current = stored;
  }, [stored]);
  useAppEvent(SAVE_DRAFTS, save);
  useLayoutEffect(() => save, []);

  return { getText: () => written.current, setText, save };
}
