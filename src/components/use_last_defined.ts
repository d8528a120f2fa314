import { useState } from "react";

/**
 * The value, or the last one there was: what to draw of a thing that is on its way out. Once that can't be seen any
 * more, call the function.
 */
export function useLastDefined<Value>(value: Value | undefined): [Value | undefined, () => void] {
  const [last, setLast] = useState(value);
  if (value !== undefined && value !== last) {
    setLast(value);
  }
  return [value ?? last, () => setLast(value)];
}
