/*
 * Defines the slash commands of the chat and runs a typed line as one of them. A table maps each
 * word to its description and its action, and the list of commands is made from the same table, so
 * a new entry shows up in both. Running a line splits it into word and text, looks the word up and
 * hands the server and the call to the action. Actions work by changing the server or publishing
 * posts, and only those that open a dialog have something to answer.
 */
import type { CommandRecord } from "@/model/types/integrations";
import type { PostProps } from "@/model/types/posts";
import type { UserStatus } from "@/model/types/users";
import { ApiError } from "./api_error";
import { openBerthDialog } from "./berths";
import type { ChatServer } from "./chat_server";
import type { ActionAnswer } from "./integrations";
import { setNotifyProps } from "./memberships";
import { openPollDialog } from "./polls";
import { publishEphemeral, publishPost } from "./posting";
import { setStatus } from "./presence";

interface CommandCall {
  userId: string;
  channelId: string;
  rootId: string;
  /** What follows the command's word. */
  text: string;
}

interface Command {
  description: string;
  hint?: string;
  /** Answers with the trigger id of a dialog when it opens one. */
  run(server: ChatServer, call: CommandCall): ActionAnswer | undefined;
}

function statusCommand(status: UserStatus, description: string): Command {
  return {
    description,
    run(server, { userId, channelId }) {
      setStatus(server, userId, status, true);
      publishEphemeral(
        server,
        userId,
        channelId,
        `You are now ${status === "dnd" ? "not to be disturbed" : status}.`,
      );
      return undefined;
    },
  };
}

function postCommand(description: string, hint: string, write: (text: string) => string, type = ""): Command {
  return {
    description,
    hint,
    run(server, { userId, channelId, rootId, text }) {
      // With a type, the plain text travels along: "/me waves" posts *waves* and keeps "waves" in
      // the props.
      const props: PostProps = type ? { message: text } : {};
      publishPost(server, { userId, channelId, rootId, message: write(text), type, props });
      return undefined;
    },
  };
}

/**
 * Keys must be in lower case, because runCommand lowers the typed word before it looks here.
 */
const COMMANDS = new Map<string, Command>([
  ["online", statusCommand("online", "Set your status to online")],
  ["away", statusCommand("away", "Set your status to away")],
  ["dnd", statusCommand("dnd", "Do not disturb: no notifications")],
  ["offline", statusCommand("offline", "Set your status to offline")],
  ["me", postCommand("Say what you are doing", "[message]", (text) => `*${text}*`, "me")],
  [
    "shrug",
    postCommand("Add a shrug to your message", "[message]", (text) => `${text} ¯\\\\\\_(ツ)\\_/¯`.trim()),
  ],
  ["code", postCommand("Show your message as a code block", "[text]", (text) => `\`\`\`\n${text}\n\`\`\``)],
  [
    "poll",
    {
      description: "Ask the channel a question",
      hint: "[question]",
      run: (server, { userId, rootId, text }) => openPollDialog(server, userId, text, rootId),
    },
  ],
  [
    "mute",
    {
      description: "Mute the channel, or hear of it again",
      run(server, { userId, channelId }) {
        // Read before the change, as both the new value and the message depend on the old state. A
        // member without notify_props counts as not muted.
        const isMuted = server.store.channelMember(channelId, userId).notify_props?.mark_unread === "mention";
        setNotifyProps(server, channelId, userId, { mark_unread: isMuted ? "all" : "mention" });
        const message = isMuted ? "You hear of this channel again." : "This channel is muted.";
        publishEphemeral(server, userId, channelId, message);
        return undefined;
      },
    },
  ],
  [
    "berth",
    {
      description: "Ask for a place for a boat",
      hint: "[boat]",
      run: (server, { userId, rootId, text }) => openBerthDialog(server, userId, text, rootId),
    },
  ],
]);

export function listCommands(): CommandRecord[] {
  return Array.from(COMMANDS, ([trigger, { description, hint = "" }]) => ({
    trigger,
    display_name: trigger,
    description,
    auto_complete: true,
    auto_complete_desc: description,
    auto_complete_hint: hint,
  }));
}

export function runCommand(server: ChatServer, line: string, call: Omit<CommandCall, "text">) {
  // The text may span lines, since [\s\S] also matches line breaks. A line without a leading
  // slash, or with a blank right after it, doesn't match; the word is then empty and no command is
  // found.
  const [, trigger = "", text = ""] = /^\/(\S+)\s*([\s\S]*)$/.exec(line) ?? [];
  const command = COMMANDS.get(trigger.toLowerCase());
  if (!command) {
    const message = `Command with a trigger of '/${trigger}' not found.`;
    throw new ApiError(404, "api.command.execute_command.not_found.app_error", message);
  }
  // An action that opens no dialog returns undefined, which becomes an empty object here.
  return command.run(server, { ...call, text: text.trim() }) ?? {};
}
