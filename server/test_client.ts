/*
 * Lets a test act as one user, through fetch for requests and a WebSocket for events. Signing in
 * stores the token that later requests and the socket's challenge carry. Events gather in one list
 * in order of arrival, and waiting for one by name consumes the list up to it, so the order in
 * which a test waits matters.
 */
import { once } from "node:events";
import { WebSocket } from "ws";
import type { ChannelRecord } from "@/model/types/channels";
import type { PostRecord } from "@/model/types/posts";
import type { TeamRecord } from "@/model/types/teams";
import type { UserRecord } from "@/model/types/users";

interface Answer<Body> {
  status: number;
  headers: Headers;
  body: Body;
}

interface ReceivedEvent {
  event: string;
  data: Record<string, string>;
  broadcast: Record<string, string>;
  seq: number;
}

/** One signed-in person, over real requests and a real socket. */
export class TestClient {
  token = "";
  userId = "";
  readonly events: ReceivedEvent[] = [];
  private socket?: WebSocket;

  constructor(private readonly serverUrl: string) {}

  static async signIn(serverUrl: string, username: string, password: string): Promise<TestClient> {
    const client = new TestClient(serverUrl);
    const { status, headers, body } = await client.send<UserRecord>("POST", "/users/login", {
      login_id: username,
      password,
    });
    if (status !== 200) {
      throw new Error(`${username} could not sign in: ${status}`);
    }
    client.token = headers.get("Token") ?? "";
    client.userId = body.id;
    return client;
  }

  /**
   * Returns failed statuses too, so that tests can examine them, while get throws. The answer must
   * be JSON, or parsing rejects. FormData is passed on untouched because fetch sets its multipart
   * boundary itself.
   */
  async send<Body = unknown>(method: string, path: string, body?: unknown): Promise<Answer<Body>> {
    const response = await fetch(`${this.serverUrl}/api/v4${path}`, {
      method,
      headers: this.token ? { Authorization: `BEARER ${this.token}` } : {},
      body: body === undefined || body instanceof FormData ? body : JSON.stringify(body),
    });
    return { status: response.status, headers: response.headers, body: await response.json() };
  }

  /** The body of a request that must succeed. */
  async get<Body = unknown>(path: string): Promise<Body> {
    const { status, body } = await this.send<Body>("GET", path);
    if (status !== 200) {
      throw new Error(`${path} answered ${status}`);
    }
    return body;
  }

  /** In the first of the person's teams. */
  async createChannel(name: string, type = "O"): Promise<ChannelRecord> {
    const [team] = await this.get<[TeamRecord]>("/users/me/teams");
    const draft = { team_id: team.id, name, display_name: name, type };
    return (await this.send<ChannelRecord>("POST", "/channels", draft)).body;
  }

  async say(channelId: string, message: string, more = {}): Promise<PostRecord> {
    const draft = { channel_id: channelId, message, ...more };
    return (await this.send<PostRecord>("POST", "/posts", draft)).body;
  }

  async connect(): Promise<void> {
    // Only the first "http" is replaced, which also turns "https" into "wss".
    const socket = new WebSocket(`${this.serverUrl.replace("http", "ws")}/api/v4/websocket`);
    this.socket = socket;
    socket.on("message", (message) => {
      const received = JSON.parse(message.toString());
      // Messages without an event name, such as replies to actions, stay off the list.
      if (received.event) {
        this.events.push(received);
      }
    });
    await once(socket, "open");
    // The socket must be open before anything is sent. Waiting for "hello" then takes it off the
    // list, so a test starts with what follows.
    this.tell("authentication_challenge", { token: this.token });
    await this.hear("hello");
  }

  tell(action: string, data: object): void {
    this.socket?.send(JSON.stringify({ action, seq: 1, data }));
  }

  /** Waits for the next event of that name and takes it, with all that came before it, off the list. */
  async hear(name: string): Promise<ReceivedEvent> {
    // Looks every 5 ms for up to 15 seconds, and finds events that came before the call as well.
    for (const deadline = Date.now() + 15_000; Date.now() < deadline; ) {
      const index = this.events.findIndex(({ event }) => event === name);
      // With a, b and c on the list, waiting for b finds index 1; splice removes a and b, slice
      // keeps b, and c stays for the next call.
      const [found] = index < 0 ? [] : this.events.splice(0, index + 1).slice(-1);
      if (found) {
        return found;
      }
      await new Promise((resolve) => setTimeout(resolve, 5));
    }
    throw new Error(
      `No event "${name}" came; heard ${this.events.map(({ event }) => event).join(", ") || "none"}.`,
    );
  }
}
