import type { ReactionRecord } from "@/model/types/posts";
import type { ChatServer } from "../chat_server";
import { requireInChannel, requireSelf } from "../permissions";
import { revisePost } from "../posting";
import { OK, Reply } from "../request";
import { routes } from "../router";
import type { StoredPost } from "../store";
import { readablePost } from "./posts";

function isSame(a: ReactionRecord, b: ReactionRecord): boolean {
  return a.user_id === b.user_id && a.emoji_name === b.emoji_name;
}

/** Reactions hang on the post, and with the first and the last one its own record changes. */
function saveReactions({ store }: ChatServer, post: StoredPost, reactions: ReactionRecord[]): void {
  const emoji = reactions.flatMap(({ emoji_name }) => store.findEmoji(emoji_name) ?? []);
  const emojis = [...new Set([...post.metadata.emojis, ...emoji])];
  revisePost(store, post, {
    has_reactions: reactions.length > 0,
    metadata: { ...post.metadata, emojis, reactions },
  });
}

export const reactionRoutes = routes({
  "GET /posts/:post/reactions": ({ server, userId, params }) => {
    return readablePost(server.store, userId, params.post).metadata.reactions;
  },
  "POST /reactions": ({ server, userId, body }) => {
    const fields = body.fields();
    const post = readablePost(server.store, userId, fields.text("post_id"));
    requireInChannel(server.store, userId, post.channel_id, "add_reaction");
    const { reactions } = post.metadata;
    const wanted = {
      user_id: userId,
      post_id: post.id,
      emoji_name: fields.text("emoji_name"),
      create_at: Date.now(),
    };
    const present = reactions.find((each) => isSame(each, wanted));
    if (!present) {
      saveReactions(server, post, [...reactions, wanted]);
      server.events.reactionAdded(wanted, post.channel_id);
    }
    return new Reply(present ?? wanted, {}, 201);
  },
  "DELETE /users/:user/posts/:post/reactions/:emoji": ({ server, userId, params }) => {
    requireSelf(userId, params.user);
    const post = readablePost(server.store, userId, params.post);
    requireInChannel(server.store, userId, post.channel_id, "remove_reaction");
    const unwanted = { user_id: userId, post_id: post.id, emoji_name: params.emoji };
    const { reactions } = post.metadata;
    if (reactions.some((each) => isSame(each, unwanted))) {
      saveReactions(
        server,
        post,
        reactions.filter((each) => !isSame(each, unwanted)),
      );
      server.events.reactionRemoved(unwanted, post.channel_id);
    }
    return OK;
  },
});
