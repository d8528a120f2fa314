/*
 * Works out whether a post counts as failed, either by its own flag or because 20 seconds have
 * passed since its creation while it is still being sent, and says so aloud once that happens.
 */
import { useEffect, useState } from "react";
import { say } from "@/components/spoken_news";
import { useFormatter } from "@/i18n/formatter_context";
import type { PostRecord } from "@/model/types/posts";

const SEND_TIMEOUT_MS = 20_000;

/** A post that nobody has confirmed for a while counts as failed, so that its author can send it again. */
export function useSendingFailure({ id, pending_post_id, failed = false, create_at }: PostRecord): boolean {
  const { formatMessage } = useFormatter();
  const isSending = id === pending_post_id && !failed;
  const [timedOutId, setTimedOutId] = useState("");
  const timeoutAt = create_at + SEND_TIMEOUT_MS;
  useEffect(() => {
    if (isSending) {
      // The key contains the deadline: a post retried with a later create_at no longer matches the
      // old timeout. A deadline already past fires at once.
      const timer = setTimeout(() => setTimedOutId(`${id} ${timeoutAt}`), timeoutAt - Date.now());
      return () => clearTimeout(timer);
    }
  }, [isSending, id, timeoutAt]);
  const hasFailed = failed || (isSending && timedOutId === `${id} ${timeoutAt}`);
  // Keeps the value of the first render, so a post that had already failed when it appeared is not
  // announced.
  const [wasFailed] = useState(hasFailed);
  useEffect(() => {
    if (hasFailed && !wasFailed) {
      say(
        formatMessage({ id: "mobile.post.failed_title", defaultMessage: "Unable to send your message" }),
        `${id} ${create_at}`,
      );
    }
  }, [hasFailed, wasFailed]);
  return hasFailed;
}
