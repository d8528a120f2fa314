import type { ActionRecord, Operation } from "@/state/types/actions";
import type { PostList, PostRecord, ReactionRecord } from "@/state/types/posts";

export type ReactionChange = ActionRecord<"RECEIVED_REACTION" | "REACTION_DELETED">;

type Reaction = ReactionChange["data"];

/** One list for each question that the server has not answered yet. */
const openLists = new Set<ReactionChange[]>();

/** Stores a change of which the server tells. */
export function receiveReactionChange(change: ReactionChange): Operation {
  return (dispatch) => {
    for (const changes of openLists) changes.push(change);
    dispatch(change);
  };
}

/** Gives along with the answer the changes of which the server has told since the question. They may be newer. */
export async function askWithChanges<Answer>(
  ask: () => Promise<Answer>,
): Promise<{ answer: Answer; changes: ReactionChange[] }> {
  const changes: ReactionChange[] = [];
  openLists.add(changes);
  try {
    return { answer: await ask(), changes };
  } finally {
    openLists.delete(changes);
  }
}

export const isSameReaction = (a: Reaction, b: Reaction) =>
  a.post_id === b.post_id && a.user_id === b.user_id && a.emoji_name === b.emoji_name;

function applyChange(reactions: ReactionRecord[], { type, data }: ReactionChange): ReactionRecord[] {
  const others = reactions.filter((reaction) => !isSameReaction(reaction, data));
  return type === "RECEIVED_REACTION" ? [...others, data] : others;
}

function bringUpToDate<Post extends PostRecord>(post: Post, changes: ReactionChange[]): Post {
  const own = changes.filter(({ data }) => data.post_id === post.id);
  if (own.length === 0 || !post.metadata) return post;
  const reactions = own.reduce(applyChange, post.metadata.reactions ?? []);
  return { ...post, metadata: { ...post.metadata, reactions } };
}

/** Posts come with their reactions, which may have changed before the answer arrives. */
export async function askForPost<Post extends PostRecord>(ask: () => Promise<Post>): Promise<Post> {
  const { answer, changes } = await askWithChanges(ask);
  return bringUpToDate(answer, changes);
}

export async function askForPosts<List extends PostList>(ask: () => Promise<List>): Promise<List> {
  const { answer, changes } = await askWithChanges(ask);
  if (changes.length === 0) return answer;
  const posts = Object.entries(answer.posts).map(([id, post]) => [id, bringUpToDate(post, changes)]);
  return { ...answer, posts: Object.fromEntries(posts) };
}
