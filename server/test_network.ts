import { AsyncLocalStorage } from "node:async_hooks";
import { EventEmitter } from "node:events";
import type { WebSocketConnection, WebSocketConnector } from "@/platform/network/web_socket";
import { answerApi } from "./api";
import type { ChatServer } from "./chat_server";
import type { Random } from "./random";
import { type Reply, RequestBody } from "./request";
import { describeError } from "./start";

/** What can become of a request: each as likely as it stands here. */
const FATES = [
  "answered",
  "answered",
  "answered",
  "answered",
  "answered",
  "answered late",
  "answered late",
  "held up",
  "lost",
  "refused",
  "done but not answered",
  "done twice",
  "never answered",
] as const;

const SHORT_MS = 100;
const SLOW_MS = 1000;
const LONG_MS = 8000;

/** One message of so many comes twice. */
const REPEATED = 20;

interface NetworkOptions {
  random: Random;
  /** Is told of each request when its fate is sealed. */
  trace?: (text: string) => void;
}

/**
 * Between apps and a server in one process, on the timers of the test: everything takes its time, or fails. Both ends
 * keep the contexts in which they began.
 */
export function createTestNetwork(server: ChatServer, { random, trace = () => {} }: NetworkOptions) {
  const atServer = AsyncLocalStorage.snapshot();
  const links = new Set<Link>();
  let isTroubled = false;
  let hold = 0;

  const pickDelay = (longest: number) => Math.ceil(random() * longest);

  /** Ends early when whoever waits gives up. */
  function wait(milliseconds: number, signal?: AbortSignal | null): Promise<void> {
    return new Promise((resolve, reject) => {
      const giveUp = () => reject(new DOMException("Aborted", "AbortError"));
      if (signal?.aborted) {
        giveUp();
      }
      signal?.addEventListener("abort", giveUp, { once: true });
      setTimeout(resolve, milliseconds);
    });
  }

  async function answer(url: string, { method, headers, body }: RequestInit): Promise<Reply> {
    const request = { method, headers: Object.fromEntries(new Headers(headers)) };
    const content = new RequestBody(Buffer.from(typeof body === "string" ? body : ""), "");
    return atServer(() => answerApi(server, request, new URL(url), content).catch(describeError));
  }

  async function fetch(url: string, init: RequestInit = {}): Promise<Response> {
    const fate = isTroubled ? FATES[Math.floor(random() * FATES.length)] : "answered";
    trace(`${init.method ?? "GET"} ${url} ${init.body ?? ""} will be ${fate}`);
    await wait(hold + pickDelay(SHORT_MS), init.signal);
    if (fate === "held up") {
      await wait(pickDelay(LONG_MS), init.signal);
    }
    if (fate === "lost") {
      throw new TypeError("Failed to fetch");
    }
    if (fate === "refused") {
      return Response.json({ message: "Too busy", status_code: 503 }, { status: 503 });
    }
    if (fate === "done twice") {
      await answer(url, init);
    }
    const { body, status } = await answer(url, init);
    const text = JSON.stringify(body);
    if (fate === "never answered") {
      await wait(2 ** 30, init.signal);
    }
    await wait(pickDelay(fate === "answered late" ? LONG_MS : SHORT_MS), init.signal);
    if (fate === "done but not answered") {
      throw new TypeError("Failed to fetch");
    }
    return new Response(text, { status, headers: { "X-Version-Id": server.version } });
  }

  /** Both ends of a socket. What is on its way when it breaks is lost. */
  class Link implements WebSocketConnection {
    static readonly OPEN = 1;
    static readonly CLOSED = 3;

    readyState = 0;
    onopen: (() => void) | null = null;
    onclose: (() => void) | null = null;
    onerror: (() => void) | null = null;
    onmessage: WebSocketConnection["onmessage"] = null;

    readonly #serverEnd = new EventEmitter();
    readonly #atApp = AsyncLocalStorage.snapshot();
    #isWhole = true;
    #isSilent = false;
    #arrival = 0;

    constructor() {
      links.add(this);
      const connection = {
        on: (event: string, listener: (...values: never[]) => void) =>
          this.#serverEnd.on(event, listener as () => void),
        send: (data: string) => {
          const arrive = () => this.#atApp(() => this.onmessage?.(new MessageEvent("message", { data })));
          this.#deliver(arrive);
          if (random() * REPEATED < 1) {
            this.#deliver(arrive);
          }
        },
        close: () => this.break(),
        terminate: () => this.break(),
      };
      this.#deliver(() => {
        this.readyState = Link.OPEN;
        atServer(() => server.sockets.accept(connection));
        this.onopen?.();
      });
    }

    send(text: string): void {
      this.#deliver(() => atServer(() => this.#serverEnd.emit("message", text)));
    }

    close(): void {
      this.readyState = Link.CLOSED;
      this.break();
    }

    /** Stays open, but nothing comes through any more. */
    fallSilent(): void {
      this.#isSilent = true;
    }

    /** The app may go on for a while without noticing. */
    break(unnoticedMs = 0): void {
      if (!this.#isWhole) {
        return;
      }
      this.#isWhole = false;
      links.delete(this);
      atServer(() => this.#serverEnd.emit("close"));
      setTimeout(() => {
        this.readyState = Link.CLOSED;
        this.#atApp(() => this.onclose?.());
      }, unnoticedMs);
    }

    /** One after the other, however long each takes. */
    #deliver(arrive: () => void): void {
      // Both ends may have clocks of their own.
      const now = atServer(Date.now);
      this.#arrival = Math.max(this.#arrival, now + pickDelay(isTroubled ? SLOW_MS : SHORT_MS));
      setTimeout(() => this.#isWhole && !this.#isSilent && arrive(), this.#arrival - now);
    }
  }

  const WebSocket: WebSocketConnector = Link;
  return {
    fetch,
    WebSocket,
    /** With trouble, requests fail in all the ways there are. */
    setTroubled(next: boolean) {
      isTroubled = next;
    },
    /** Requests reach the server only so much later, while the sockets are as quick as ever. */
    holdRequests(milliseconds: number) {
      hold = milliseconds;
    },
    /** Spares what must succeed. */
    async calmly<Result>(work: () => Promise<Result>): Promise<Result> {
      const wasTroubled = isTroubled;
      isTroubled = false;
      try {
        return await work();
      } finally {
        isTroubled = wasTroubled;
      }
    },
    silenceSockets() {
      for (const link of links) {
        link.fallSilent();
      }
    },
    cutSockets() {
      for (const link of [...links]) {
        link.break(random() < 0.5 ? 0 : pickDelay(LONG_MS));
      }
    },
  };
}
