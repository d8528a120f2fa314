import { forbidden } from "../api_error";
import { listCommands, runCommand } from "../commands";
import { actOnPoll, submitDialog } from "../polls";
import { routes } from "../router";
import type { Store } from "../store";
import { readablePost } from "./posts";

function requireMember(store: Store, userId: string, channelId: string): void {
  if (!store.channelMembers.get(channelId, userId)) {
    throw forbidden("You are not a member of this channel.");
  }
}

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
    requireMember(server.store, userId, fields.text("channel_id"));
    return submitDialog(server, userId, fields);
  },
  "POST /posts/:post/actions/:action": ({ server, userId, params, body }) => {
    const post = readablePost(server.store, userId, params.post);
    return actOnPoll(server, userId, post, params.action, body.fields().optionalText("selected_option"));
  },
});
