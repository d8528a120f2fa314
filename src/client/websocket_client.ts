import type { PluginStatusRow } from "@/model/types/admin";
import type { ServerConfig } from "@/model/types/general";
import type { UserRecord, UserStatus } from "@/model/types/users";
import { spreadPause } from "@/platform/network/retry_pause";
import {
  PlatformWebSocket,
  type WebSocketConnection,
  type WebSocketConnector,
  type WebSocketOptions,
} from "@/platform/network/web_socket";
import { parseJson } from "@/utils/parse_json";

const SHORT_WAIT_MS = 3000;
const LONGEST_WAIT_MS = 300_000;
const FAILURES_WITH_SHORT_WAIT = 7;

const LONGEST_SILENCE_MS = 60_000;
const LONGEST_ANSWER_MS = 15_000;

const ORIGIN = /^(?:https?|wss?):(?:\/\/)?[^/]*/;
const DEFAULT_PORT = /^(\w+:[^:]+):(?:80|443)$/;

/** What events carry, each some of it. Most records travel as JSON texts, which are not listed here. */
export interface EventData {
  channel_id?: string;
  team_id?: string;
  user_id?: string;
  remover_id?: string;
  parent_id?: string;
  delete_at?: number;
  status?: UserStatus;
  user?: UserRecord;
  config?: ServerConfig;
  server_version?: string;
  plugin_statuses?: PluginStatusRow[];
  otherUser?: string;
  mode?: number;
  outside_user_id?: string;
  presence?: number;
  [field: string]: unknown;
}

export interface WebSocketMessage {
  event: string;
  data: EventData;
  broadcast: {
    channel_id?: string;
    team_id?: string;
    user_id?: string;
    user_activity?: string;
  };
  seq: number;
  /** Some servers send these beside the data. */
  plugin_statuses?: PluginStatusRow[];
}

interface ConnectOptions extends WebSocketOptions {
  connectionUrl?: string;
  /** Android proves who it is by request headers, all others by their first message. */
  platform?: string;
  webSocketConnector?: WebSocketConnector;
}

interface Callbacks {
  connecting?: () => void;
  firstConnect?: () => void;
  reconnect?: () => void;
  close?: (failureCount: number) => void;
  error?: (error: Event) => void;
  event?: (message: WebSocketMessage) => void;
  silence?: () => void;
}

export function retryDelay(failureCount: number): number {
  if (failureCount <= FAILURES_WITH_SHORT_WAIT) {
    return SHORT_WAIT_MS;
  }
  return Math.min(SHORT_WAIT_MS * failureCount, LONGEST_WAIT_MS);
}

/** Keeps one socket to the server open, and opens it again after every close that nobody asked for. */
export class WebSocketClient {
  #socket: WebSocketConnection | null = null;
  #token = "";
  #options: ConnectOptions = {};
  #callbacks: Callbacks = {};
  #sequence = 1;
  #failureCount = 0;
  #retry: ReturnType<typeof setTimeout> | undefined;
  #silence: ReturnType<typeof setTimeout> | undefined;

  setConnectingCallback(callback: Callbacks["connecting"]): void {
    this.#callbacks.connecting = callback;
  }

  setFirstConnectCallback(callback: Callbacks["firstConnect"]): void {
    this.#callbacks.firstConnect = callback;
  }

  setReconnectCallback(callback: Callbacks["reconnect"]): void {
    this.#callbacks.reconnect = callback;
  }

  setCloseCallback(callback: Callbacks["close"]): void {
    this.#callbacks.close = callback;
  }

  setErrorCallback(callback: Callbacks["error"]): void {
    this.#callbacks.error = callback;
  }

  setEventCallback(callback: Callbacks["event"]): void {
    this.#callbacks.event = callback;
  }

  /** Has to ask the server something, so that its answer shows whether the connection still lives. */
  setSilenceCallback(callback: Callbacks["silence"]): void {
    this.#callbacks.silence = callback;
  }

  /**
   * Completes when the socket opens, at once when it is there already. An attempt that fails never completes:
   * the next one follows by itself. Another address or token replaces the socket.
   */
  async initialize(token: string, options: ConnectOptions = {}): Promise<void> {
    const wanted = { ...this.#options, ...options };
    const isSame = token === this.#token && wanted.connectionUrl === this.#options.connectionUrl;
    if (this.#socket && isSame) {
      return;
    }
    this.#disconnect();
    this.#token = token;
    this.#options = wanted;
    await this.#connect();
  }

  /** Ends the connection, or the attempt to get one. */
  close(): void {
    this.#disconnect();
    this.#failureCount = 0;
  }

  /** Uses up a number whether or not the message can be sent. Without a socket it opens one for the next. */
  sendMessage(action: string, data: unknown): void {
    const message = { action, seq: this.#sequence, data };
    this.#sequence += 1;
    const { OPEN, CLOSED } = this.#connector;
    if (this.#socket?.readyState === OPEN) {
      this.#socket.send(JSON.stringify(message));
    } else if (!this.#socket || this.#socket.readyState === CLOSED) {
      this.#disconnect();
      this.#connect().catch(() => undefined);
    }
  }

  userTyping(channelId: string, parentId: string): void {
    this.sendMessage("user_typing", { channel_id: channelId, parent_id: parentId });
  }

  getStatuses(): void {
    this.sendMessage("get_statuses", null);
  }

  getStatusesByIds(userIds: string[]): void {
    this.sendMessage("get_statuses_by_ids", { user_ids: userIds });
  }

  get #connector(): WebSocketConnector {
    return this.#options.webSocketConnector ?? PlatformWebSocket;
  }

  async #connect(): Promise<void> {
    const { connectionUrl, platform, webSocketConnector, ...socketOptions } = this.#options;
    if (!connectionUrl) {
      throw new Error("websocket must have connection url");
    }
    this.#callbacks.connecting?.();
    const origin = ORIGIN.exec(connectionUrl)?.[0];
    if (!origin) {
      throw new Error(`websocket failed to parse origin from ${connectionUrl}`);
    }

    const isAndroid = platform === "android";
    const headers: Record<string, string> = {
      origin: isAndroid ? origin.replace(DEFAULT_PORT, "$1") : origin,
    };
    if (isAndroid && this.#token) {
      headers.Authorization = `BEARER ${this.#token}`;
    }
    const socket = new this.#connector(connectionUrl, [], { headers, ...socketOptions });
    this.#socket = socket;
    socket.onclose = () => this.#retryLater();
    socket.onerror = (error) => this.#callbacks.error?.(error);
    socket.onmessage = ({ data }) => this.#receive(data);
    this.#awaitSign();
    await new Promise<void>((resolve) => {
      socket.onopen = () => {
        if (this.#token && !isAndroid) {
          this.sendMessage("authentication_challenge", { token: this.#token });
        }
        const isBack = this.#failureCount > 0;
        this.#failureCount = 0;
        if (isBack) {
          this.#callbacks.reconnect?.();
        } else {
          this.#callbacks.firstConnect?.();
        }
        resolve();
      };
    });
  }

  /** A connection can die without a close. */
  #awaitSign(): void {
    clearTimeout(this.#silence);
    this.#silence = setTimeout(() => {
      this.#silence = setTimeout(() => this.#retryLater(), LONGEST_ANSWER_MS);
      this.#callbacks.silence?.();
    }, LONGEST_SILENCE_MS);
  }

  #receive(text: string): void {
    this.#awaitSign();
    const message = parseJson(text);
    // Answers to this client's own messages say nothing that it needs.
    if (message && !message.seq_reply) {
      this.#callbacks.event?.(message);
    }
  }

  #retryLater(): void {
    this.#disconnect();
    this.#failureCount += 1;
    const pauseMs = spreadPause(retryDelay(this.#failureCount));
    this.#retry = setTimeout(() => this.#connect().catch(() => undefined), pauseMs);
    this.#callbacks.close?.(this.#failureCount);
  }

  /** A socket that is given up is never heard of again, whatever state it was in. */
  #disconnect(): void {
    clearTimeout(this.#retry);
    clearTimeout(this.#silence);
    const socket = this.#socket;
    this.#socket = null;
    this.#sequence = 1;
    if (!socket) {
      return;
    }
    socket.onopen = null;
    socket.onclose = null;
    socket.onerror = null;
    socket.onmessage = null;
    socket.close();
  }
}

export const EventSocketClient = new WebSocketClient();
