import type { ReactionRecord } from "@/model/types/posts";
import { compareDefault } from "@/utils/collation";

type ReactionsByName = ReadonlyMap<string, readonly ReactionRecord[]>;

/** In the order in which the emoji first came. */
export function getReactionsByName(reactions: Readonly<Record<string, ReactionRecord>>): ReactionsByName {
  const groups = new Map<string, ReactionRecord[]>();
  for (const reaction of Object.values(reactions)) {
    const group = groups.get(reaction.emoji_name) ?? [];
    groups.set(reaction.emoji_name, [...group, reaction]);
  }
  return groups;
}

export interface EmojiCount {
  name: string;
  count: number;
}

/** The most frequent first. */
export const compareReactions = (a: EmojiCount, b: EmojiCount): number =>
  b.count - a.count || compareDefault(a.name, b.name);

export const countReactions = (groups: ReactionsByName): EmojiCount[] =>
  [...groups].map(([name, { length: count }]) => ({ name, count })).sort(compareReactions);
