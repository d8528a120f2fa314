import { useEffect, useEffectEvent } from "react";
import type { AsyncOperation } from "@/actions/conventions";
import { useDispatch } from "@/components/store_hooks";

/**
 * Asks the server what it knows for a term. The answers go into the state, where the suggestions look for the term that
 * is written by then. The character itself and what is known already come first.
 */
export function useServerAnswers(
  term: string | undefined,
  ask: (term: string) => AsyncOperation<unknown>,
  delay = 0,
): void {
  const dispatch = useDispatch();
  const askForTerm = useEffectEvent(ask);
  useEffect(() => {
    if (term !== undefined) {
      const timer = setTimeout(() => dispatch(askForTerm(term)), delay);
      return () => clearTimeout(timer);
    }
  }, [term, delay, dispatch]);
}
