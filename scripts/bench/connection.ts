/*
 * Measures the way from signing in to the first posts, and from a socket event to the state, with
 * the app's real modules against a local server. Each sign-in gets a store of its own, while the
 * client object is shared by all of them. The first posts are noticed by a wrapper around the
 * global fetch, which also delays requests and limits how many run at once. The store of the last
 * sign-in then receives live posts through a socket that exists only in memory.
 */
import { setTimeout as wait } from "node:timers/promises";
import type { WebSocketConnection } from "@/platform/network/web_socket";
import { DEMO_PASSWORD } from "../../server/seed/demo";
import { GENERATED_USER } from "../../server/seed/generated";
import { startServer } from "../../server/start";
import { openAppModules } from "../app_modules";
import type { BenchRow } from "../bench";
import { median } from "../samples";

const MODULES = [
  "/src/client/transport.ts",
  "/src/client/vadivi4.ts",
  "/src/shell/create_store.ts",
  "/src/testing/test_facilities.ts",
  "/src/actions/session/server.ts",
  "/src/actions/session/session.ts",
  "/src/actions/teams/team_view.ts",
  "/src/actions/channels/channel_view.ts",
  "/src/actions/live/websocket.ts",
];

type App = typeof import("@/shell/create_store") &
  typeof import("@/testing/test_facilities") &
  typeof import("@/client/vadivi4") &
  typeof import("@/actions/session/server") &
  typeof import("@/actions/session/session") &
  typeof import("@/actions/teams/team_view") &
  typeof import("@/actions/channels/channel_view") &
  typeof import("@/actions/live/websocket");

const LIVE_POSTS = 200;

/** There and back, as on a phone; a browser sends six requests to one server at a time. */
const ROUND_TRIP_MS = 100;
const CONNECTIONS = 6;

/** Makes each request take its time, and counts them until those for posts have been answered. */
function countUntilPosts(roundTripMs: number): Promise<number> {
  const { fetch } = globalThis;
  // Holds the starters of requests that found no free connection, the oldest first.
  const waiting: (() => void)[] = [];
  let open = 0;
  let count = 0;
  return new Promise((resolve) => {
    globalThis.fetch = async (input, init) => {
      count += 1;
      if (open === CONNECTIONS) {
        // A request that waited takes over the place of the one that woke it, so `open` isn't
        // touched here. With six open, the seventh waits; when one ends, it calls `next` and
        // `open` stays at 6. It falls only when nobody waits.
        await new Promise<void>((start) => waiting.push(start));
      } else {
        open += 1;
      }
      await wait(roundTripMs);
      const response = await fetch(input, init);
      // The body is read before the connection is given on, so that its transfer counts as part of
      // the request. As a body can be read only once, the caller gets a new response made of the
      // text, with the old status and headers.
      const text = await response.text();
      const next = waiting.shift();
      if (next) {
        next();
      } else {
        open -= 1;
      }
      if (/\/channels\/\w+\/posts/.test(String(input))) {
        // From here on new requests go straight to the real fetch. Those under way still finish in
        // this wrapper, but the promise has its value already and later calls of `resolve` change
        // nothing.
        globalThis.fetch = fetch;
        resolve(count);
      }
      return new Response(text, response);
    };
  });
}

async function signIn(app: App, url: string, roundTripMs: number) {
  const store = app.createAppStore(app.createTestDevice().facilities);
  const { dispatch, getState } = store;
  await store.restored;
  // The rounds share this object, so its session is ended and its address set before the first
  // request of a round.
  app.Vadivi4.endSession();
  app.Vadivi4.setUrl(url);
  await dispatch(app.getPing());
  await dispatch(app.setServerVersion(app.Vadivi4.getServerVersion()));
  await dispatch(app.getClientConfig());

  // The wrapper goes in after the ping and the configuration, which are therefore neither counted
  // nor delayed.
  const posts = countUntilPosts(roundTripMs);
  const start = performance.now();
  await dispatch(app.login(GENERATED_USER, DEMO_PASSWORD));
  await dispatch(app.handleSuccessfulLogin());
  await dispatch(app.selectDefaultTeam());
  const teamId = getState().entities.teams.currentTeamId;
  await dispatch(app.loadChannelsIfNecessary(teamId));
  // Not awaited: the measurement ends with the answer to the request for posts, whatever this
  // action still does afterwards.
  void dispatch(app.selectInitialChannel(teamId));
  const requests = await posts;
  return { store, requests, time: performance.now() - start };
}

type Store = Awaited<ReturnType<typeof signIn>>["store"];

/** From the arrival of the event to the post in the state, in milliseconds. */
async function timeLivePosts({ dispatch, getState }: Store, app: App): Promise<number> {
  let socket: WebSocketConnection | undefined;
  // Stands in for the browser's socket and sends nothing. Its constructor hands the instance out,
  // so that `tell` can call the handler that the app has set on it.
  class Socket implements WebSocketConnection {
    static readonly OPEN = 1;
    static readonly CLOSED = 3;
    readyState = Socket.OPEN;
    onopen: (() => void) | null = null;
    onclose: (() => void) | null = null;
    onerror: (() => void) | null = null;
    onmessage: WebSocketConnection["onmessage"] = null;
    constructor() {
      socket = this;
    }
    send(): void {}
    close(): void {}
  }
  void dispatch(app.init("web", "", "", Socket));
  const tell = (event: string, data: object) =>
    socket?.onmessage?.(
      new MessageEvent("message", { data: JSON.stringify({ event, data, broadcast: {}, seq: 1 }) }),
    );
  tell("hello", {});
  await wait(1000);

  const { currentChannelId, channels } = getState().entities.channels;
  // One place is left for the current channel, which goes first: 1 + 199 makes at most 200 posts.
  // It may come up again in the list, but the ids of the posts follow the index and stay distinct.
  const channelIds = Object.keys(channels).slice(0, LIVE_POSTS - 1);
  const times = [currentChannelId, ...channelIds].map((channel_id, index) => {
    const id = `live${index}`;
    const post = {
      id,
      channel_id,
      user_id: "somebody",
      root_id: "",
      message: "News",
      type: "",
      create_at: Date.now(),
    };
    const start = performance.now();
    // The post is a JSON text inside the JSON of the event, so it is encoded twice.
    tell("posted", { post: JSON.stringify({ ...post, update_at: post.create_at }), channel_type: "O" });
    const time = performance.now() - start;
    // The state is read without waiting in between. A post that arrived there later, after a timer
    // for instance, would end the benchmark here instead of giving too short a time.
    if (!getState().entities.posts.posts[id]) {
      throw new Error("The post has not reached the state.");
    }
    return time;
  });
  await dispatch(app.close());
  return median(times);
}

/** How soon the user reads the first channel, and how soon a new message is there. */
export async function benchConnection(): Promise<BenchRow[]> {
  const server = await startServer({ port: 0, seed: "large" });
  const modules = await openAppModules();
  // Puts the exports of all modules into one object; of two with the same name, the later module's
  // would win.
  const app: App = Object.assign({}, ...(await Promise.all(MODULES.map(modules.load))));
  // The first round only warms up the engine.
  await signIn(app, server.url, 0);
  const { requests, time } = await signIn(app, server.url, 0);
  const { time: slowTime, store } = await signIn(app, server.url, ROUND_TRIP_MS);
  const livePost = await timeLivePosts(store, app);
  await modules.close();
  await server.close();
  return [
    { name: "Live post, from the socket to the state", value: livePost, unit: "ms", goal: 5 },
    { name: "Requests from sign-in to the first posts", value: requests, unit: "" },
    { name: "From sign-in to the first posts", value: time, unit: "ms", goal: 500 },
    { name: `The same, ${ROUND_TRIP_MS} ms away from the server`, value: slowTime, unit: "ms", goal: 1000 },
  ];
}
