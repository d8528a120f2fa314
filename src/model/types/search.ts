import type { PostList } from "@/model/types/posts";

export interface RecentSearchTerm {
  terms: string;
  /** Any of the words will do. */
  isOrSearch?: boolean;
}

/** What a search sends to the server. */
export interface SearchParams {
  terms: string;
  is_or_search?: boolean;
  time_zone_offset?: number;
  page: number;
  per_page: number;
  include_deleted_channels: boolean;
}

/** The words that matched, by post id. */
type SearchMatches = Record<string, string[]>;

export interface SearchPostList extends PostList {
  matches?: SearchMatches | null;
}

export interface SearchState {
  results: string[];
  matches: SearchMatches;
  flagged: string[];
  /** Post ids by channel id. Some may be missing until `getPinnedPosts` loads them, also after a break of the connection. */
  pinned: Record<string, string[]>;
  recent: Record<string, RecentSearchTerm[]>;
  /** Each team's last search. */
  current: Record<string, { params: SearchParams; isEnd: boolean }>;
  isSearchingTerm: boolean;
  isSearchGettingMore: boolean;
}
