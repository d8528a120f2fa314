import type { UserStatus } from "@/model/types/users";
import type { ChatServer } from "./chat_server";

/** Choices that outlast closing and opening the app. */
const LASTING = new Set<UserStatus>(["dnd", "ooo"]);

/** With the first connection a person comes online, with the last one they go offline. */
export function followConnection(server: ChatServer, userId: string, status: UserStatus): void {
  const current = server.store.statuses.get(userId);
  if (!(current?.chosen && LASTING.has(current.status))) {
    setStatus(server, userId, status);
  }
}

export function setStatus(server: ChatServer, userId: string, status: UserStatus, chosen = false): void {
  server.store.statuses.set(userId, { status, chosen });
  server.events.statusChanged(userId, status);
}
