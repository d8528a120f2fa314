import { createElement, Fragment, type ReactNode } from "react";
import { textRun } from "@/platform/views/text_run";

/** Texts that follow one another become one. */
function joinTexts(elements: readonly ReactNode[]): ReactNode[] {
  const joined: ReactNode[] = [];
  for (const element of elements) {
    const last = joined.at(-1);
    if (typeof element === "string" && typeof last === "string") {
      joined.splice(-1, 1, last + element);
    } else {
      joined.push(element);
    }
  }
  return joined;
}

/** Puts elements side by side, without the keys that a list of them would need. */
export function join(elements: readonly ReactNode[]): ReactNode {
  const joined = joinTexts(elements);
  return joined.length > 1
    ? createElement(
        Fragment,
        null,
        ...joined.map((part) => (typeof part === "string" ? textRun(part) : part)),
      )
    : (joined[0] ?? null);
}
