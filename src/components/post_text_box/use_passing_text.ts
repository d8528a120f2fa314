import { useEffect, useState } from "react";

const SHOWN_MS = 3000;

/** A text that goes away by itself. Shown again, it stays for as long again. */
export function usePassingText(): [text: string, show: (text: string) => void] {
  const [shown, setShown] = useState({ text: "" });
  useEffect(() => {
    if (shown.text) {
      const timer = setTimeout(() => setShown({ text: "" }), SHOWN_MS);
      return () => clearTimeout(timer);
    }
  }, [shown]);
  return [shown.text, (text) => setShown({ text })];
}
