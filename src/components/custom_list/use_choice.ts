import { useState } from "react";

const NOBODY: ReadonlySet<string> = new Set();

export interface Choice {
  /** In the order in which they were chosen. */
  ids: ReadonlySet<string>;
  /** Whether anything was ever chosen, even if it no longer is. */
  isTouched: boolean;
  /** Does nothing beyond the limit. */
  add: (id: string) => void;
  remove: (...ids: string[]) => void;
  toggle: (id: string) => void;
}

/** The rows of a list that the user has chosen. */
export function useChoice(limit = Number.POSITIVE_INFINITY): Choice {
  const [ids, setIds] = useState(NOBODY);
  const add = (id: string) =>
    setIds((chosen) => (chosen.size < limit || chosen.has(id) ? new Set(chosen).add(id) : chosen));
  const remove = (...removed: string[]) =>
    setIds((chosen) => new Set([...chosen].filter((id) => !removed.includes(id))));
  return {
    ids,
    isTouched: ids !== NOBODY,
    add,
    remove,
    toggle: (id) => (ids.has(id) ? remove(id) : add(id)),
  };
}
