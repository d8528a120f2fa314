/*
 * Lists, adds and removes the reactions on a post, which are kept in the post's own metadata.
 * Every handler first fetches the post through readablePost for the current user; the two that
 * write also check a permission in the post's channel. They then have describeReactions build new
 * metadata from the full new list, pass it to revisePost, and announce the change last.
 */
import type { ReactionRecord } from "@/model/types/posts";
import { badRequest } from "../api_error";
import { requireInChannel } from "../permissions";
import { describeReactions } from "../post_metadata";
import { revisePost } from "../posting";
import { OK, Reply } from "../request";
import { routes } from "../router";
import { EMOJI_NAME } from "./emojis";
import { readablePost } from "./posts";

/**
 * On one post, the user and the emoji name together identify a reaction.
 */
function isBy({ user_id, emoji_name }: ReactionRecord, userId: string, emojiName: string): boolean {
  return user_id === userId && emoji_name === emojiName;
}

export const reactionRoutes = routes({
  "GET /posts/:post/reactions": ({ server, userId, params }) => {
    return readablePost(server.store, userId, params.post).metadata.reactions;
  },
  "POST /reactions": ({ server: { store, events }, userId, body }) => {
    const fields = body.fields();
    const post = readablePost(store, userId, fields.text("post_id"));
    requireInChannel(store, userId, post.channel_id, "add_reaction");
    const emojiName = fields.text("emoji_name");
    if (!EMOJI_NAME.test(emojiName)) {
      throw badRequest(`"${emojiName}" is not the name of an emoji.`);
    }
    const { reactions } = post.metadata;
    const present = reactions.find((each) => isBy(each, userId, emojiName));
    // Adding twice gives back the stored reaction with its first create_at, again as 201, without
    // a revision or an event.
    if (present) {
      return new Reply(present, {}, 201);
    }
    const reaction = { user_id: userId, post_id: post.id, emoji_name: emojiName, create_at: Date.now() };
    revisePost(store, post, describeReactions(store, post.metadata, [...reactions, reaction]));
    events.reactionAdded(reaction, post.channel_id);
    return new Reply(reaction, {}, 201);
  },
  "DELETE /users/:self/posts/:post/reactions/:emoji": ({ server: { store, events }, userId, params }) => {
    const post = readablePost(store, userId, params.post);
    requireInChannel(store, userId, post.channel_id, "remove_reaction");
    const { reactions } = post.metadata;
    const unwanted = reactions.find((each) => isBy(each, userId, params.emoji));
    // Removing a reaction that is not there still answers OK, but changes and announces nothing.
    if (unwanted) {
      const others = reactions.filter((each) => each !== unwanted);
      revisePost(store, post, describeReactions(store, post.metadata, others));
      events.reactionRemoved(unwanted, post.channel_id);
    }
    return OK;
  },
});
