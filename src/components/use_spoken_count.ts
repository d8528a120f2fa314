import { useEffect, useEffectEvent } from "react";
import { CONNECTION_FAULT } from "@/components/alert_host/error_alerts";
import { say } from "@/components/spoken_news";
import { useFormatter } from "@/i18n/formatter_context";

/** Somebody who goes on typing hears only the last of several answers. */
const SETTLE_MS = 1000;

/** Has screen readers say how much a search has found, or that it has failed. Nothing is given while there is no answer. */
export function useSpokenCount(count: number | "failed" | undefined): void {
  const { formatMessage } = useFormatter();
  const speak = useEffectEvent((found: number | "failed") => {
    const results = formatMessage({ id: "search_header.results", defaultMessage: "Search Results" });
    const nothing = formatMessage({ id: "mobile.custom_list.no_results", defaultMessage: "No Results" });
    say(found === "failed" ? formatMessage(CONNECTION_FAULT) : found > 0 ? `${results}: ${found}` : nothing);
  });
  useEffect(() => {
    if (count !== undefined) {
      const timer = setTimeout(() => speak(count), SETTLE_MS);
      return () => clearTimeout(timer);
    }
  }, [count]);
}
