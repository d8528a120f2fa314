/*
 * Searches the messages in a user's channels with a small query language. parseQuery splits the
 * typed text into filters and terms; searchableChannels then picks the channels, fits checks each
 * post's date and kind, and findMatches checks its text. The cheap checks run before the text is
 * searched. The result maps post ids to the matched words, which keep the spelling of the message.
 */
import type { ChannelRecord } from "@/model/types/channels";
import { partnerId } from "./access_rules";
import type { Store, StoredPost } from "./store";

interface SearchOptions {
  terms: string;
  anyTerm: boolean;
  includeArchived: boolean;
  /** How far the searcher's clock is ahead of universal time. */
  timeZoneOffsetMs: number;
}

interface Query {
  wanted: string[];
  unwanted: string[];
  from: string[];
  in: string[];
  after: number;
  before: number;
}

const DAY_MS = 24 * 60 * 60 * 1000;
/**
 * A filter must begin a word, so the "in:" inside "origin:x" is not one. Space after the colon is
 * allowed, as in "from: sam".
 */
const FILTER = /(?<!\S)(from|in|channel|on|before|after):\s*(\S+)/gi;
/**
 * A term is a quoted phrase or a run of characters without spaces, with an optional minus: -"low
 * tide" boat gives the unwanted phrase "low tide" and the wanted word "boat".
 */
const TERM = /(-?)(?:"([^"]+)"|(\S+))/g;

/**
 * Names from repeated filters add up, while a later date filter overwrites the bound that an
 * earlier one set.
 */
function parseQuery(terms: string, timeZoneOffsetMs: number): Query {
  const query: Query = {
    wanted: [],
    unwanted: [],
    from: [],
    in: [],
    after: 0,
    before: Number.POSITIVE_INFINITY,
  };
  const words = terms.replace(FILTER, (_, name: string, value: string) => {
    // A plain date parses as midnight in universal time; the offset moves it to the searcher's
    // midnight. Two hours ahead, the day starts at 22:00 of the day before. A value that is no
    // date gives NaN, and as a bound that lets no post through.
    const day = Date.parse(value) - timeZoneOffsetMs;
    switch (name.toLowerCase()) {
      case "from":
        query.from.push(value.toLowerCase().replace(/^@/, ""));
        break;
      case "in":
      case "channel":
        query.in.push(value.toLowerCase().replace(/^[@~]/, ""));
        break;
      case "on":
        // The range includes its start and excludes its end, so "on" covers exactly one day,
        // "after" begins with the following day and "before" stops short of the day named.
        query.after = day;
        query.before = day + DAY_MS;
        break;
      case "after":
        query.after = day + DAY_MS;
        break;
      case "before":
        query.before = day;
        break;
    }
    return " ";
  });
  for (const [, minus, phrase, word = ""] of words.matchAll(TERM)) {
    // A word loses an opening quote that was never closed and any trailing *, comma or semicolon,
    // so "harb*" becomes "harb". Phrases stay whole. What ends up empty is skipped.
    const term = (phrase ?? word.replace(/^"|[*,;]+$/g, "")).toLowerCase();
    if (term) {
      (minus ? query.unwanted : query.wanted).push(term);
    }
  }
  return query;
}

/** The part of the text that a term stands for: a word that begins with it, or the phrase itself. */
function findWord(text: string, term: string): string | undefined {
  const lower = text.toLowerCase();
  // Hits inside a word are passed over: in "riptide tides" the term "tide" is first found at 3,
  // after a letter, then at 8, and the answer is "tides". At position 0, charAt gives an empty
  // string, which counts as the start of a word.
  for (let at = lower.indexOf(term); at >= 0; at = lower.indexOf(term, at + 1)) {
    if (!/[\p{L}\p{N}_]/u.test(text.charAt(at - 1))) {
      return (
        text.slice(at, at + term.length) + (/^[\p{L}\p{N}_-]*/u.exec(text.slice(at + term.length))?.[0] ?? "")
      );
    }
  }
  return undefined;
}

/**
 * A direct channel goes by the partner's username. Other channels match by name or by display name
 * without spaces, so "in:coffeecorner" finds Coffee Corner.
 */
function isNamed(store: Store, userId: string, channel: ChannelRecord, names: string[]): boolean {
  const name = channel.type === "D" ? store.user(partnerId(channel, userId)).username : channel.name;
  const displayName = channel.display_name.toLowerCase().replaceAll(" ", "");
  return names.length === 0 || names.includes(name) || (displayName !== "" && names.includes(displayName));
}

function searchableChannels(
  store: Store,
  userId: string,
  teamId: string,
  names: string[],
  archived: boolean,
) {
  // Starting from the user's memberships keeps channels they are not in out of the search.
  // Channels without a team are searched whichever team is given.
  return [...store.channelMembers.inColumn(userId).keys()]
    .map((id) => store.channel(id))
    .filter((channel) => channel.team_id === teamId || channel.team_id === "")
    .filter((channel) => archived || channel.delete_at === 0)
    .filter((channel) => isNamed(store, userId, channel, names));
}

function fits({ create_at, delete_at, type }: StoredPost, query: Query): boolean {
  return (
    delete_at === 0 && !type.startsWith("system_") && create_at >= query.after && create_at < query.before
  );
}

/**
 * Undefined means no match, whereas an empty list is a match without words to highlight, as when
 * only filters were typed.
 */
function findMatches(text: string, { wanted, unwanted }: Query, anyTerm: boolean): string[] | undefined {
  if (unwanted.some((term) => findWord(text, term) !== undefined)) {
    return undefined;
  }
  // Terms that are not found leave no entry, so equal lengths mean that every wanted term was
  // found.
  const found = wanted.flatMap((term) => findWord(text, term) ?? []);
  const isMatch = wanted.length === 0 || (anyTerm ? found.length > 0 : found.length === wanted.length);
  return isMatch ? found : undefined;
}

/** The user's posts that match, newest first, each with the words that matched. */
export function searchPosts(
  store: Store,
  userId: string,
  teamId: string,
  { terms, anyTerm, includeArchived, timeZoneOffsetMs }: SearchOptions,
): Map<string, string[]> {
  const query = parseQuery(terms, timeZoneOffsetMs);
  if (terms.trim() === "") {
    return new Map();
  }
  // An unknown name leaves undefined in the set. The set is then not empty, so the search finds
  // nothing instead of ignoring the filter.
  const authors = new Set(query.from.map((name) => store.findUserByName(name)?.id));
  const matches: [StoredPost, string[]][] = [];
  for (const channel of searchableChannels(store, userId, teamId, query.in, includeArchived)) {
    for (const id of store.postsOfChannel(channel.id)) {
      const post = store.post(id);
      if (fits(post, query) && (authors.size === 0 || authors.has(post.user_id))) {
        const found = findMatches(post.message, query, anyTerm);
        if (found) {
          matches.push([post, found]);
        }
      }
    }
  }
  matches.sort(([a], [b]) => b.create_at - a.create_at);
  // A Map keeps the order of insertion, so the sorting above survives in the result.
  return new Map(matches.map(([post, found]) => [post.id, found]));
}
