import { useEffect, useRef, useState } from "react";
import { SpokenText } from "@/components/spoken_text";
import { useStore } from "@/components/store_hooks";
import { getFirstWords } from "@/model/markdown/beginning";
import { displayUsername } from "@/model/people/user_utils";
import { isPostPendingOrFailed, isSystemMessage } from "@/model/posts/post_utils";
import { getCurrentUserId } from "@/selectors/common";
import { getMarkdownDialect } from "@/selectors/markdown";
import { getPost } from "@/selectors/posts";
import { getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

/** Of several messages that come at once only the last is read out. */
const SETTLE_MS = 1000;

function describePost(state: StoreState, postId: string): string {
  const post = getPost(state, postId);
  if (!post || isSystemMessage(post) || post.user_id === getCurrentUserId(state)) {
    return "";
  }
  const words = getFirstWords(post.message, getMarkdownDialect(state));
  return `${displayUsername(getUser(state, post.user_id))}: ${words}`;
}

/**
 * Has a screen reader read out what others write while the list is open. The list itself keeps silent, since its rows
 * come and go as it scrolls.
 */
export function SpokenPost({ newestPostId = "" }: { newestPostId?: string }) {
  const { getState } = useStore();
  const [spoken, setSpoken] = useState({ postId: "", text: "" });
  const newestTime = useRef<number>(undefined);
  useEffect(() => {
    const post = getPost(getState(), newestPostId);
    // Until the server has a post, its time is the device's, whose clock may be fast.
    const time = post && !isPostPendingOrFailed(post) ? post.create_at : 0;
    // Neither what was there already nor what a deletion leaves as the newest.
    const isNews = newestTime.current !== undefined && time > newestTime.current;
    newestTime.current = Math.max(time, newestTime.current ?? 0);
    if (isNews) {
      const speak = () => setSpoken({ postId: newestPostId, text: describePost(getState(), newestPostId) });
      const timer = setTimeout(speak, SETTLE_MS);
      return () => clearTimeout(timer);
    }
  }, [newestPostId]);
  return <SpokenText id={spoken.postId} text={spoken.text} />;
}
