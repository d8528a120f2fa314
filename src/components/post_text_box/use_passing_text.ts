import { useEffect, useState } from "react";

const SHOWN_MS = 3000;

/** A text that goes away by itself. */
export function usePassingText(): [text: string, show: (text: string) => void] {
  const [text, setText] = useState("");
  useEffect(() => {
    if (text) {
      const timer = setTimeout(() => setText(""), SHOWN_MS);
      return () => clearTimeout(timer);
    }
  }, [text]);
  return [text, setText];
}
