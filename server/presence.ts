import type { UserStatus } from "@/state/types/users";
import type { ChatServer } from "./chat_server";

/** Choices that outlast closing and opening the app. */
const LASTING = new Set(["dnd", "ooo"]);

export function followConnections(server: ChatServer, userId: string): void {
  const status = server.store.statuses.get(userId);
  if (status?.chosen && LASTING.has(status.status)) {
    return;
  }
  setStatus(server, userId, server.sockets.isOnline(userId) ? "online" : "offline");
}

export function setStatus(server: ChatServer, userId: string, status: UserStatus, chosen = false): void {
  const previous = server.store.statuses.get(userId);
  if (!server.store.users.has(userId)) {
    return;
  }
  server.store.statuses.set(userId, { status, chosen });
  if (previous?.status !== status) {
    server.events.statusChanged(userId, status);
  }
}
