/*
 * Keeps the live connections, signs them in, answers their messages and sends events to those of
 * the chosen users. A connection enters through `accept`, with or without a token, and counts for
 * a user only once `signIn` has given it a session. Presence follows from that count: a user comes
 * online with the first signed-in connection and goes offline when the last one is gone. So the
 * set of connections and their sessions must be up to date before anybody is counted.
 */
import type { IncomingMessage } from "node:http";
import type { Duplex } from "node:stream";
import { type RawData, WebSocketServer } from "ws";
import type { ChatServer } from "./chat_server";
import { followConnection } from "./presence";
import type { Session } from "./sessions";

const SIGN_IN_TIME_MS = 5000;
const MAX_MESSAGE_BYTES = 64 * 1024;

export interface LiveEvent {
  event: string;
  data: Record<string, unknown>;
  broadcast?: Partial<Record<"channel_id" | "team_id" | "user_id" | "user_activity", string>>;
}

/** What is needed of a socket, so that tests can do without a real one. */
interface OpenSocket {
  on(event: "message", listener: (message: RawData) => void): unknown;
  on(event: "close" | "error", listener: () => void): unknown;
  send(text: string): void;
  close(): void;
  terminate(): void;
}

interface Connection {
  socket: OpenSocket;
  session?: Session;
  /**
   * Events delivered so far, which is also the `seq` of the next one: 0, 1, 2 and so on, for each
   * connection by itself. Replies do not count.
   */
  sent: number;
}

interface ClientMessage {
  action: string;
  seq: number;
  data: Record<string, unknown>;
}

export class LiveSockets {
  /**
   * While true, new connections get a 503; those already open go on.
   */
  refusing = false;
  private readonly connections = new Set<Connection>();
  private readonly acceptor = new WebSocketServer({ noServer: true, maxPayload: MAX_MESSAGE_BYTES });

  constructor(private readonly server: () => ChatServer) {}

  upgrade(request: IncomingMessage, stream: Duplex, head: Buffer, token: string): void {
    if (this.refusing) {
      // There is no WebSocket at this point, so the refusal is written to the stream as plain
      // HTTP.
      stream.end("HTTP/1.1 503 Service Unavailable\r\nConnection: close\r\nContent-Length: 0\r\n\r\n");
      return;
    }
    this.acceptor.handleUpgrade(request, stream, head, (socket) => this.accept(socket, token));
  }

  /** Without the token of a session, the other side has to sign in soon. */
  accept(socket: OpenSocket, token = ""): void {
    const connection: Connection = { socket, sent: 0 };
    // Must precede `signIn`, whose count has to find this connection. Otherwise a user's first one
    // would give 0 instead of 1, and they would not come online.
    this.connections.add(connection);
    const timer = setTimeout(() => {
      if (!connection.session) {
        socket.close();
      }
    }, SIGN_IN_TIME_MS);
    // Terminating leads to `close`, where the cleaning up is done. Without a listener, Node would
    // throw the error.
    socket.on("error", () => socket.terminate());
    socket.on("close", () => {
      clearTimeout(timer);
      // Taken out before the count, so that a user's last connection leaves 0. The session is the
      // one held now, not at the start.
      this.connections.delete(connection);
      this.announceLeaving(connection.session);
    });
    socket.on("message", (message) => this.receive(connection, message));
    this.signIn(connection, token);
  }

  send(userIds: Iterable<string> | "everyone", event: LiveEvent): void {
    // A set accepts iterators that run only once, and a user named twice still hears the event
    // once on each connection.
    const audience = userIds === "everyone" ? undefined : new Set(userIds);
    for (const connection of this.connections) {
      if (connection.session && (!audience || audience.has(connection.session.userId))) {
        this.deliver(connection, event);
      }
    }
  }

  count(userId: string): number {
    return [...this.connections].filter((connection) => connection.session?.userId === userId).length;
  }

  /** Back to the start, without telling anybody that people have left. */
  reset(): void {
    this.refusing = false;
    for (const connection of this.connections) {
      // The `close` listener then finds no session and announces nothing.
      connection.session = undefined;
    }
    this.drop();
  }

  /** Cuts connections without a farewell: those of one session, or all. */
  drop(session?: Session): void {
    for (const connection of this.connections) {
      if (!session || connection.session === session) {
        connection.socket.terminate();
      }
    }
  }

  private deliver(connection: Connection, { event, data, broadcast = {} }: LiveEvent): void {
    const address = { channel_id: "", team_id: "", user_id: "", ...broadcast };
    connection.socket.send(JSON.stringify({ event, data, broadcast: address, seq: connection.sent }));
    connection.sent += 1;
  }

  private signIn(connection: Connection, token: string): boolean {
    const server = this.server();
    const session = server.sessions.find(token);
    const previous = connection.session;
    connection.session = session;
    // The same user again, or nobody before and after: no greeting and no change of presence. A
    // failed sign-in on a signed-in connection goes on below and takes the earlier user off it.
    if (session?.userId === previous?.userId) {
      return session !== undefined;
    }
    this.announceLeaving(previous);
    if (!session) {
      return false;
    }
    // Sent before the presence is announced, so on a fresh connection the greeting has `seq` 0.
    this.deliver(connection, {
      event: "hello",
      data: { server_version: server.version },
      broadcast: { user_id: session.userId },
    });
    if (this.count(session.userId) === 1) {
      followConnection(server, session.userId, "online");
    }
    return true;
  }

  private announceLeaving(session: Session | undefined): void {
    if (session && this.count(session.userId) === 0) {
      followConnection(this.server(), session.userId, "offline");
    }
  }

  private receive(connection: Connection, raw: RawData): void {
    const message = parseMessage(raw);
    if (!message) {
      connection.socket.close();
      return;
    }
    const answer = this.act(connection, message);
    const reply =
      typeof answer === "string" ? { error: { message: answer } } : { status: "OK", data: answer };
    connection.socket.send(JSON.stringify({ ...reply, seq_reply: message.seq }));
  }

  /** Answers with data, or with the text of an error. */
  private act(connection: Connection, { action, data }: ClientMessage): Record<string, unknown> | string {
    // The only action open to a connection without a session.
    if (action === "authentication_challenge") {
      return this.signIn(connection, String(data.token)) ? {} : "Invalid or expired session.";
    }
    const { session } = connection;
    if (!session) {
      return "Sign in first.";
    }
    const { store, events } = this.server();
    if (action === "user_typing") {
      const channelId = String(data.channel_id);
      if (!store.channelMembers.get(channelId, session.userId)) {
        return "You are not a member of this channel.";
      }
      events.typing(channelId, session.userId, String(data.parent_id ?? ""));
      return {};
    }
    if (action === "get_statuses" || action === "get_statuses_by_ids") {
      // Without a list, both actions give all stored statuses. An id that has none counts as
      // offline.
      const userIds = Array.isArray(data.user_ids) ? data.user_ids.map(String) : [...store.statuses.keys()];
      return Object.fromEntries(userIds.map((id) => [id, store.statuses.get(id)?.status ?? "offline"]));
    }
    return `There is no action "${action}".`;
  }
}

function parseMessage(raw: RawData): ClientMessage | undefined {
  try {
    // A bare `null` ends in the catch as well, since it cannot be taken apart. A missing `seq`
    // becomes NaN, which JSON writes as null in `seq_reply`.
    const { action, seq, data } = JSON.parse(raw.toString());
    return { action: String(action), seq: Number(seq), data: data ?? {} };
  } catch {
    return undefined;
  }
}
