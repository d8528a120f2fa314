import type { PostList, PostRecord, ReactionRecord } from "@/model/types/posts";
import { PostTypes } from "@/state/action_types/posts";
import type { ActionRecord, Operation } from "@/state/types/actions";

export type ReactionChange = ActionRecord<"RECEIVED_REACTION" | "REACTION_DELETED">;
type Change = ReactionChange | ActionRecord<"POST_DELETED">;

/** One list for each question that the server has not answered yet. */
const openLists = new Set<Change[]>();

/** Stores a change of which the server tells by itself. */
export function receiveChange(change: Change): Operation {
  return (dispatch) => {
    for (const changes of openLists) {
      changes.push(change);
    }
    dispatch(change);
  };
}

/** Gives along with the answer what the server has told by itself since the question. That may be newer. */
async function askWithChanges<Answer>(
  ask: () => Promise<Answer>,
): Promise<{ answer: Answer; changes: Change[] }> {
  const changes: Change[] = [];
  openLists.add(changes);
  try {
    return { answer: await ask(), changes };
  } finally {
    openLists.delete(changes);
  }
}

const isReactionChange = (change: Change): change is ReactionChange => change.type !== PostTypes.POST_DELETED;

function isSameReaction(a: ReactionChange["data"], b: ReactionChange["data"]): boolean {
  return a.post_id === b.post_id && a.user_id === b.user_id && a.emoji_name === b.emoji_name;
}

function applyChange(reactions: ReactionRecord[], { type, data }: ReactionChange): ReactionRecord[] {
  const others = reactions.filter((reaction) => !isSameReaction(reaction, data));
  return type === PostTypes.RECEIVED_REACTION ? [...others, data] : others;
}

function bringUpToDate<Post extends PostRecord>(post: Post, changes: Change[]): Post {
  const deletion = changes.find(
    ({ type, data }) => type === PostTypes.POST_DELETED && (data.id === post.id || data.id === post.root_id),
  );
  if (deletion) {
    return { ...post, delete_at: post.update_at };
  }
  const reactionChanges = changes.filter(isReactionChange).filter(({ data }) => data.post_id === post.id);
  if (reactionChanges.length === 0 || !post.metadata) {
    return post;
  }
  const reactions = reactionChanges.reduce(applyChange, post.metadata.reactions ?? []);
  return { ...post, metadata: { ...post.metadata, reactions } };
}

/** The post as it is when the answer arrives, not as it was when the server sent it. */
export async function askForPost<Post extends PostRecord>(ask: () => Promise<Post>): Promise<Post> {
  const { answer, changes } = await askWithChanges(ask);
  return bringUpToDate(answer, changes);
}

export async function askForPosts<List extends PostList>(ask: () => Promise<List>): Promise<List> {
  const { answer, changes } = await askWithChanges(ask);
  if (changes.length === 0) {
    return answer;
  }
  const posts = Object.entries(answer.posts).map(([id, post]) => [id, bringUpToDate(post, changes)]);
  return { ...answer, posts: Object.fromEntries(posts) };
}

/** Also says whether the server has told of that reaction before it answered: then more may have followed. */
export async function askAboutReaction<Answer>(
  reaction: ReactionChange["data"],
  ask: () => Promise<Answer>,
): Promise<{ answer: Answer; isKnown: boolean }> {
  const { answer, changes } = await askWithChanges(ask);
  const isKnown = changes.filter(isReactionChange).some(({ data }) => isSameReaction(data, reaction));
  return { answer, isKnown };
}
