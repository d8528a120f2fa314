/*
 * Turns a post's stored reactions into a sorted tally: records are gathered under their emoji's
 * name as toName gives it, and the size of each group becomes its count.
 */
import type { ReactionRecord } from "@/model/types/posts";
import { compareDefault } from "@/utils/collation";
import { groupBy } from "@/utils/group_by";
import { toName } from "@/utils/visible_text";

type ReactionsByName = ReadonlyMap<string, readonly ReactionRecord[]>;

/** In the order in which the emoji first came. */
export const getReactionsByName = (reactions: Readonly<Record<string, ReactionRecord>>): ReactionsByName =>
  groupBy(Object.values(reactions), (reaction) => toName(reaction.emoji_name));

export interface EmojiCount {
  name: string;
  count: number;
}

/** The most frequent first. */
export const compareReactions = (a: EmojiCount, b: EmojiCount): number =>
  b.count - a.count || compareDefault(a.name, b.name);

/**
 * Spreading the map makes a new array, so the sort leaves the groups untouched. Counts of 2, 5 and
 * 2 come out as 5, 2, 2, the equal ones ordered by name.
 */
export const countReactions = (groups: ReactionsByName): EmojiCount[] =>
  [...groups].map(([name, { length: count }]) => ({ name, count })).sort(compareReactions);
