import type { InteractiveDialogRecord } from "@/model/types/integrations";
import type { ChatServer } from "./chat_server";
import { randomId } from "./random";
import type { Fields } from "./request";
import type { StoredPost } from "./store";

const BOT = "harbourmaster";

export function findBot({ store }: ChatServer): string {
  return store.findUserByName(BOT)?.id ?? "";
}

/** A button that was pressed in a post, or a choice from one of its menus. */
export interface PostAction {
  userId: string;
  post: StoredPost;
  id: string;
  option: string;
}

/** With a trigger id, a dialog follows. */
export interface ActionAnswer {
  trigger_id?: string;
}

export interface FilledDialog {
  userId: string;
  channelId: string;
  /** The post that it was about, such as the one whose button opened it. */
  post?: StoredPost;
  submission: Fields;
}

export interface DialogAnswer {
  /** What is wrong, by the names of the dialog's fields. */
  errors?: Record<string, string>;
}

/** Clients match the dialog with the trigger id of the answer, whichever comes first. */
export function openDialog(
  server: ChatServer,
  userId: string,
  dialog: InteractiveDialogRecord["dialog"],
): ActionAnswer {
  const triggerId = randomId();
  server.events.dialogOpened(userId, { url: server.url, trigger_id: triggerId, dialog });
  return { trigger_id: triggerId };
}
