/**
 * Shapes the state for custom emojis, for who is typing, and for GIFs with their categories,
 * searches and cache.
 */
export interface CustomEmojiRecord {
  id: string;
  /** What users type between colons. */
  name: string;
  creator_id: string;
  create_at?: number;
  update_at?: number;
  delete_at?: number;
}

export interface EmojisState {
  customEmoji: Record<string, CustomEmojiRecord>;
  /**
   * A ReadonlySet has no add or delete, so a change means building a new set.
   */
  nonExistentEmoji: ReadonlySet<string>;
}

/** The time at which each user last typed, by channel id and root post id joined without a separator. */
export type TypingState = Record<string, Record<string, number>>;

export interface GifRecord {
  gfyId: string;
  width?: number;
  height?: number;
  [field: string]: unknown;
}

/**
 * Every field is optional, so {} is a valid entry, and readers need a default for whatever they
 * take from it.
 */
export interface GifSearchResults {
  isFetching?: boolean;
  didInvalidate?: boolean;
  items?: string[];
  moreRemaining?: boolean;
  count?: number;
  found?: number;
  start?: number;
  currentPage?: number;
  pages?: Record<string, string[]>;
  cursor?: string;
  isEmpty?: boolean;
}

export interface GifsState {
  app: Record<string, unknown>;
  categories: {
    tagsList?: { tagName: string; gfyId: string }[];
    /**
     * Serves as a set: true is the only value, so what counts is whether a tag is present as a
     * key.
     */
    tagsDict?: Record<string, true>;
    cursor?: string;
    hasMore?: boolean;
    isFetching?: boolean;
  };
  search: {
    searchText?: string;
    searchBarText?: string;
    resultsByTerm?: Record<string, GifSearchResults>;
    scrollPosition?: number;
    priorLocation?: string;
  };
  cache: { gifs?: Record<string, GifRecord>; updating?: boolean; [field: string]: unknown };
}
