/*
 * Wraps its children in Surroundings that decide what happens when something in a found post is
 * pressed. A tap closes the keyboard and shows the post by its permalink, and a reply opens the
 * thread on the current screen's stack.
 */
import type { ReactNode } from "react";
import { useScreen } from "@/components/navigator/use_screen";
import { showPermalink, usePermalink } from "@/components/post_list/use_permalink";
import { useThread } from "@/components/post_list/use_thread";
import { type PostListKind, Surroundings } from "@/components/surroundings";
import { dismissKeyboard } from "@/platform/views/keyboard";

interface FoundPostsProps {
  list: PostListKind;
  /**
   * Without it, a pressed hashtag closes the screens above and opens the search.
   */
  onHashtagPress?: (hashtag: string) => void;
  children: ReactNode;
}

/** Around posts that were gathered from many places: a tap shows one in its own. */
export function FoundPosts({ list, onHashtagPress, children }: FoundPostsProps) {
  const openThread = useThread(useScreen().push);
  const openPermalink = usePermalink();
  return (
    <Surroundings
      list={list}
      onPostPress={({ id }) => {
        dismissKeyboard();
        showPermalink(id, false);
      }}
      onReply={(post) => openThread(post, true)}
      onPermalinkPress={openPermalink}
      onHashtagPress={onHashtagPress}
    >
      {children}
    </Surroundings>
  );
}
