import { useEffect, useEffectEvent } from "react";
import { say } from "@/components/spoken_news";
import { useFormatter } from "@/i18n/formatter_context";

/** Somebody who goes on typing hears only the last of several answers. */
const SETTLE_MS = 1000;

/** Has screen readers say how much a search has found. There is no count while there is no answer. */
export function useSpokenCount(count: number | undefined): void {
  const { formatMessage } = useFormatter();
  const speak = useEffectEvent((found: number) => {
    const results = formatMessage({ id: "search_header.results", defaultMessage: "Search Results" });
    const nothing = formatMessage({ id: "mobile.custom_list.no_results", defaultMessage: "No Results" });
    say(found > 0 ? `${results}: ${found}` : nothing);
  });
  useEffect(() => {
    if (count !== undefined) {
      const timer = setTimeout(() => speak(count), SETTLE_MS);
      return () => clearTimeout(timer);
    }
  }, [count]);
}
