import { useSelector } from "@/components/store_hooks";
import type { StoreState } from "@/state/types/store";

const NOTHING: readonly string[] = [];

/** What the state holds for a term; nothing without one. */
export const useFoundIds = (
  find: (state: StoreState, term: string) => readonly string[],
  term: string | undefined,
): readonly string[] => useSelector((state) => (term === undefined ? NOTHING : find(state, term)));
