import { createContext, type ReactNode, useContext } from "react";
import type { PostRecord } from "@/model/types/posts";

/** What a kind of list does otherwise than most. */
interface Differences {
  /** Marks replies and says what they comment on, and has the number of replies on each post. */
  renderReplies?: boolean;
  /** A post was found by itself: it leads to its place and has a reply button, but no reactions. */
  isSearchResult?: boolean;
  skipPinnedHeader?: boolean;
  skipFlaggedHeader?: boolean;
  /** Pinned and flagged posts have another background, unless this is false. */
  highlightPinnedOrFlagged?: boolean;
  /** Names the channel above each post. */
  namesChannels?: boolean;
  /** Says which of these channels are archived. */
  marksArchived?: boolean;
  /** Shows the whole text, and leaves files and reactions to the screen. */
  showLongPost?: boolean;
}

const FOUND: Differences = { isSearchResult: true, skipPinnedHeader: true };

const LISTS = {
  channel: { renderReplies: true },
  thread: {},
  permalink: { renderReplies: true, highlightPinnedOrFlagged: false },
  longPost: { showLongPost: true },
  search: { ...FOUND, namesChannels: true, marksArchived: true },
  mentions: { ...FOUND, namesChannels: true },
  pinned: FOUND,
  flagged: { ...FOUND, namesChannels: true, skipFlaggedHeader: true },
} satisfies Record<string, Differences>;

export type PostListKind = keyof typeof LISTS;

export type OpenPermalink = (postId: string, teamName: string) => void;

interface Around {
  /** Absent around a text that belongs to no post. */
  list?: PostListKind;
  /** The post that a link led to. */
  highlightPostId?: string;
  onPostPress?: (post: PostRecord, startsWriting: boolean) => void;
  /** Without it the reply button does what a tap on the post does. */
  onReply?: (post: PostRecord) => void;
  /** Takes the place of the search. */
  onHashtagPress?: (hashtag: string) => void;
  /** Without it links to posts do nothing. */
  onPermalinkPress?: OpenPermalink;
}

const SurroundingsContext = createContext<Around & Differences>({});

/** For everything in a post, down to the links in its text. */
export const useSurroundings = (): Around & Differences => useContext(SurroundingsContext);

export interface SurroundingsProps extends Around {
  children: ReactNode;
}

/** Tells posts and texts where they are, and what taps on them do there. */
export function Surroundings({
  list,
  highlightPostId,
  onPostPress,
  onReply,
  onHashtagPress,
  onPermalinkPress,
  children,
}: SurroundingsProps) {
  // Named one by one, these stay the same value while none of them changes, and no post is drawn anew.
  const around = { list, highlightPostId, onPostPress, onReply, onHashtagPress, onPermalinkPress };
  return (
    <SurroundingsContext value={{ ...(list && LISTS[list]), ...around }}>{children}</SurroundingsContext>
  );
}
