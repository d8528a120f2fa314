/*
 * Runs a chat server over HTTP and WebSocket until its caller closes it. A request's body is read
 * whole, then the test controls may answer or disturb it, and only then is it routed to the API,
 * the sign-on pages or the static files. Handlers return a Reply or throw, and both ways end in
 * the same sending function. One server object is shared by them all.
 */
import { once } from "node:events";
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import { API_PATH, answerApi } from "./api";
import { ApiError } from "./api_error";
import { type ChatServer, NO_QUIRKS } from "./chat_server";
import { type ClientConfig, createClientConfig } from "./client_config";
import { createControls } from "./controls";
import { Events } from "./events";
import { LiveSockets } from "./live_sockets";
import { describeAccess, isOwnPage } from "./origins";
import { Reply, RequestBody } from "./request";
import { createStore, type SeedChoice } from "./seed/create_store";
import { readToken, Sessions } from "./sessions";
import { answerSignOn } from "./single_sign_on";
import { answerStatic } from "./static_files";
import type { Store } from "./store";

const SERVER_VERSION = "5.18.0";

const FORM_OVERHEAD_BYTES = 64 * 1024;

export interface ServerOptions {
  /** 0 picks a free one. */
  port: number;
  /** Loopback unless told otherwise. */
  host?: string;
  /** Opens the test controls under "/controls". */
  controls?: boolean;
  seed?: SeedChoice;
  /** The folder of the built web app. */
  webRoot?: string;
  /** Where else the app is served from, while it is being developed. */
  appOrigin?: string;
  /** What differs from the usual client configuration. */
  config?: ClientConfig;
}

export interface RunningServer {
  url: string;
  port: number;
  close(): Promise<void>;
}

/** Everything but the network. */
export function createChatServer(url: string, store: Store, config?: ClientConfig): ChatServer {
  // Sockets and events need the server they belong to, which does not exist yet while this literal
  // is evaluated, so the arrow functions put off the lookup. The quirks are copied so that
  // changing them here leaves the shared defaults alone.
  const server: ChatServer = {
    url,
    store,
    config: createClientConfig(url, SERVER_VERSION, config),
    version: SERVER_VERSION,
    sessions: new Sessions(),
    sockets: new LiveSockets(() => server),
    events: new Events(() => server),
    quirks: { ...NO_QUIRKS },
  };
  return server;
}

export async function startServer(options: ServerOptions): Promise<RunningServer> {
  const { host = "127.0.0.1", seed = "demo" } = options;
  const http = createServer();
  http.listen(options.port, host);
  // The store and the configuration need the URL, and the URL needs the port: with port 0 it is
  // known only now. Nothing after this line waits before the handlers are attached, so no request
  // slips past them.
  await once(http, "listening");
  const address = http.address();
  const port = typeof address === "object" && address ? address.port : options.port;
  const url = `http://${host === "0.0.0.0" ? "localhost" : host}:${port}`;

  const server = createChatServer(url, createStore(seed, url), options.config);
  const controls = options.controls ? createControls(server, seed) : undefined;

  // Sign-on returns undefined for paths that are not its own. It must come before the static
  // files, which can answer unknown paths with the app's start page.
  async function route(request: IncomingMessage, path: URL, body: RequestBody): Promise<Reply> {
    const { webRoot } = options;
    return path.pathname.startsWith(`${API_PATH}/`)
      ? answerApi(server, request, path, body)
      : (answerSignOn(server, request, path, body, webRoot !== undefined) ??
          answerStatic(server, request, path, webRoot));
  }

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const path = new URL(url + request.url);
    const body = await readBody(request, Number(server.config.MaxFileSize) + FORM_OVERHEAD_BYTES);
    if (controls?.owns(path)) {
      send(response, controls.answer(path, body));
      return;
    }
    // Controls are answered above, so a disturbance cannot lock a test out of them. A cut leaves
    // the request unrouted, a Reply takes the place of the real one, and a halved answer follows
    // after the work was done in full.
    const fault = await controls?.disturb(request, path, body);
    if (fault === "cut") {
      response.destroy();
      return;
    }
    send(response, fault instanceof Reply ? fault : await route(request, path, body), fault === "halve");
  }

  http.on("request", async (request: IncomingMessage, response: ServerResponse) => {
    response.setHeaders(describeAccess(request.headers, options.appOrigin));
    if (request.method === "OPTIONS") {
      response.writeHead(204).end();
      return;
    }
    try {
      await answer(request, response);
    } catch (error) {
      // Nobody waits for an answer when a page was left in the middle of a request.
      if (!response.destroyed) {
        send(response, describeError(error));
      }
    }
  });
  http.on("upgrade", (request, stream, head) => {
    const isTrusted = isOwnPage(request.headers, options.appOrigin);
    server.sockets.upgrade(request, stream, head, isTrusted ? readToken(request.headers).token : "");
  });

  return {
    url,
    port,
    async close() {
      // closeAllConnections leaves upgraded sockets alone, and the close event waits for every
      // connection to end, so these are dropped separately.
      server.sockets.drop();
      http.closeAllConnections();
      http.close();
      await once(http, "close");
    },
  };
}

/** What is too large is heard out but not kept: whoever is still sending would miss the answer. */
async function readBody(request: IncomingMessage, maxBytes: number): Promise<RequestBody> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request) {
    size += chunk.length;
    if (size > maxBytes) {
      // The size only grows, so nothing is kept for long after this. With a limit of 100 bytes and
      // chunks of 60, the second makes 120 and empties the list; exactly 100 would pass.
      chunks.length = 0;
    } else {
      chunks.push(chunk);
    }
  }
  if (size > maxBytes) {
    throw new ApiError(413, "api.context.request_too_large.app_error", "The request is too large.");
  }
  return new RequestBody(Buffer.concat(chunks), request.headers["content-type"] ?? "");
}

/** Half an answer promises the rest, and then the connection breaks. */
function send(response: ServerResponse, { status, headers, body }: Reply, isHalf = false): void {
  const content = Buffer.isBuffer(body) ? body : Buffer.from(JSON.stringify(body));
  const length = { "Content-Length": content.length };
  response.writeHead(status, { "Content-Type": "application/json", ...length, ...headers });
  if (isHalf) {
    // Breaks off only once the half is written. An odd length is rounded down: of 5 bytes, 2 are
    // sent.
    response.write(content.subarray(0, content.length / 2), () => response.destroy());
  } else {
    response.end(content);
  }
}

/**
 * An ApiError shows the client its own message and status. Anything else is logged and answered
 * with a general 500, which keeps the details on the server.
 */
export function describeError(error: unknown): Reply {
  if (error instanceof ApiError) {
    return new Reply({ id: error.id, message: error.message, status_code: error.status }, {}, error.status);
  }
  console.error(error);
  const message = "The server made a mistake.";
  return new Reply({ id: "api.internal.app_error", message, status_code: 500 }, {}, 500);
}
