/*
 * Connects slash commands, dialogs and buttons under posts to the code that carries them out. Each
 * request that acts is first tied to a channel the user belongs to, then passed on with the user,
 * channel and post already resolved. Dialogs are told apart by their callback id, post actions by
 * whether the post has a poll.
 */
import { badRequest } from "../api_error";
import { actOnBerth, askForBerth, refuseBerth } from "../berths";
import type { ChatServer } from "../chat_server";
import { listCommands, runCommand } from "../commands";
import type { DialogAnswer, FilledDialog } from "../integrations";
import { requireMember } from "../permissions";
import { actOnPoll, addAnswer, askPoll } from "../polls";
import { routes } from "../router";
import { readablePost } from "./posts";

/** By the id that a dialog brings back. */
const DIALOGS = new Map<string, (server: ChatServer, dialog: FilledDialog) => DialogAnswer>([
  ["poll", askPoll],
  ["answer", addAnswer],
  ["berth", askForBerth],
  ["refusal", refuseBerth],
]);

export const integrationRoutes = routes({
  "GET /teams/:team/commands/autocomplete": () => listCommands(),
  "POST /commands/execute": ({ server, userId, body }) => {
    const fields = body.fields();
    const channelId = fields.text("channel_id");
    requireMember(server.store, userId, channelId);
    return runCommand(server, fields.text("command"), {
      userId,
      channelId,
      rootId: fields.optionalText("root_id"),
    });
  },
  "POST /actions/dialogs/submit": ({ server, userId, body }) => {
    const fields = body.fields();
    const channelId = fields.text("channel_id");
    requireMember(server.store, userId, channelId);
    // A cancelled dialog ends before its id is looked up, so even an unknown one gets the empty
    // answer.
    if (fields.flag("cancelled")) {
      return {};
    }
    const submit = DIALOGS.get(fields.text("callback_id"));
    if (!submit) {
      throw badRequest("This dialog is not known.");
    }
    // The dialog's state carries the id of the post it was opened from; without one, the handler
    // gets no post and the channel sent along.
    const postId = fields.optionalText("state");
    const post = postId ? readablePost(server.store, userId, postId) : undefined;
    const submission = fields.fields("submission");
    return submit(server, { userId, channelId: post?.channel_id ?? channelId, post, submission });
  },
  "POST /posts/:post/actions/:action": ({ server, userId, params, body }) => {
    const fields = body.fields();
    // A cookie that isn't empty names the post in place of the path.
    const post = readablePost(server.store, userId, fields.optionalText("cookie") || params.post);
    requireMember(server.store, userId, post.channel_id);
    const action = { userId, post, id: params.action, option: fields.optionalText("selected_option") };
    // Polls are stored under the id of their post, so a post without an entry here is treated as a
    // berth.
    const poll = server.store.polls.get(post.id);
    return poll ? actOnPoll(server, poll, action) : actOnBerth(server, action);
  },
});
