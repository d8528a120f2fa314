/*
 * Runs the app's store through a day of signing in, writing, losing the network, restarting and
 * signing out, against a stubbed fetch, a test device and a fake clock. Server and device outlive
 * each store: startApp builds a new one on the same facilities, so a restart takes over what was
 * saved there. The tests share all three, and therefore need their order.
 */
import { afterAll, beforeAll, describe, expect, test, vi } from "vitest";

import { createPost } from "@/actions/posts/posts";
import { getPosts } from "@/actions/posts/received_posts";
import { logout } from "@/actions/session/session";
import { Vadivi4 } from "@/client/vadivi4";
import "@/client/transport";
import type { PostRecord } from "@/model/types/posts";
import { type AppStore, createAppStore } from "@/shell/create_store";
import { initialState } from "@/state/initial_state";
import { buildPost, buildUser, keyById } from "@/state/seed_state";
import { createTestDevice } from "@/testing/test_facilities";

const SERVER = "https://chat.test";

/** Keeps what it is sent under the name of whoever's token came along. Its answers can be held back. */
function createChatServer() {
  const posts: PostRecord[] = [buildPost({ id: "welcome", user_id: "server", message: "Welcome" })];
  let answering = Promise.resolve();

  async function store(body: string, user_id: string): Promise<PostRecord> {
    const now = Date.now();
    // The server's fields follow the spread and so win over those in the body. The id takes the
    // list's length before the push: with only the welcome post there, the first message becomes
    // "post 1".
    const post = { ...JSON.parse(body), id: `post ${posts.length}`, user_id, create_at: now, update_at: now };
    posts.push(post);
    // The post is in the list before this wait, so while answers are held the server has a message
    // that the app still takes for unsent.
    await answering;
    return post;
  }

  vi.stubGlobal("fetch", async (url: string, { method, body, headers }: RequestInit = {}) => {
    const token = new Headers(headers).get("Authorization")?.replace("BEARER ", "") ?? "";
    // The list runs oldest first, the page's order newest first. Whatever isn't a POST to /posts
    // gets this page, even while answers are held.
    const page = { order: posts.map(({ id }) => id).reverse(), posts: keyById(...posts) };
    const isPost = method === "POST" && url.endsWith("/posts");
    return Response.json(isPost ? await store(String(body), token) : page);
  });

  return {
    read: () => posts.map(({ user_id, message }) => `${user_id}: ${message}`),
    holdAnswers() {
      let release = () => {};
      answering = new Promise((resolve) => {
        // A promise runs its executor at once, so release is already the real resolver when it is
        // returned.
        release = resolve;
      });
      return release;
    },
  };
}

const settle = () => vi.advanceTimersByTimeAsync(1000);

const server = createChatServer();
const device = createTestDevice();
let store: AppStore;

async function startApp() {
  store = createAppStore(device.facilities);
  await store.restored;
  await settle();
}

async function signIn(userId: string) {
  Vadivi4.setUrl(SERVER);
  Vadivi4.setToken(userId);
  store.dispatch({ type: "RECEIVED_ME", data: buildUser({ id: userId }) });
  store.dispatch({ type: "SELECT_TEAM", data: "team" });
  store.dispatch({ type: "SET_LAST_CHANNEL_FOR_TEAM", teamId: "team", channelId: "town" });
  await store.dispatch(getPosts("town"));
}

async function write(message: string) {
  // Not awaited, since a held answer would block the test here; settle gives the message a second
  // of fake time instead.
  store.dispatch(createPost({ channel_id: "town", message }));
  await settle();
}

/** What the channel shows, newest first. */
function read(): string[] {
  const { posts, postsInChannel } = store.getState().entities.posts;
  const [block] = postsInChannel.town ?? [];
  return (block?.order ?? []).map((id) => {
    const post = posts[id];
    // An id in the order without a post would show up as "undefined" rather than drop out unseen.
    return `${post?.message}${post?.failed ? " (failed)" : ""}`;
  });
}

beforeAll(async () => {
  vi.useFakeTimers({ now: new Date("2026-03-02T08:00:00Z") });
  await startApp();
});
afterAll(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** One day on one device: each test goes on where the one before it ended. */
describe("a day", () => {
  test("Ann signs in and says good morning", async () => {
    await signIn("ann");
    await write("Good morning");
    expect(read()).toEqual(["Good morning", "Welcome"]);
  });

  test("in the tunnel her message fails at once, and is still there after a restart", async () => {
    device.setOnline(false);
    await write("In the tunnel");
    expect(read()).toEqual(["In the tunnel (failed)", "Good morning", "Welcome"]);
    await startApp();
    expect(read()).toEqual(["In the tunnel (failed)", "Good morning", "Welcome"]);
  });

  test("back online she tries again, and the server has it once", async () => {
    device.setOnline(true);
    const posts = Object.values(store.getState().entities.posts.posts);
    // The failed record itself goes back in, and must end up replaced, not doubled.
    store.dispatch(createPost(posts.find(({ failed }) => failed) ?? expect.fail("None has failed")));
    await settle();
    expect(read()).toEqual(["In the tunnel", "Good morning", "Welcome"]);
    expect(server.read()).toEqual(["server: Welcome", "ann: Good morning", "ann: In the tunnel"]);
  });

  test("she signs out while a message is on its way, another behind it", async () => {
    const release = server.holdAnswers();
    await write("On its way");
    await write("Not gone yet");
    await store.dispatch(logout());
    await settle();
    // The answer to Ann's first message arrives only after the logout, and must put nothing back
    // into the emptied state.
    release();
    await settle();
    expect(store.getState().entities).toEqual(initialState.entities);
    expect(store.getState().offline.outbox).toEqual([]);
  });

  test("Ben signs in; nothing is sent in his name but his own words", async () => {
    await signIn("ben");
    await write("Hello, Ben here");
    // The first three posts were checked before. "Not gone yet" is missing here: it was still
    // queued at the logout and went with it.
    expect(server.read().slice(3)).toEqual(["ann: On its way", "ben: Hello, Ben here"]);
    expect(Object.keys(store.getState().entities.users.profiles)).toEqual(["ben"]);
  });

  test("the app ends in the middle of a message and starts in a new version", async () => {
    store.dispatch({ type: "POST_DRAFT_CHANGED", channelId: "town", draft: "To be contin" });
    // Never released, so the app ends without learning that the server has the message.
    server.holdAnswers();
    await write("Lost or not?");
    await startApp();
    expect(read()).not.toContain("Lost or not?");

    const { savedChanges } = device.facilities;
    const { texts } = await savedChanges.read();
    // Makes the saved state look like that of another version: posts are then dropped, while the
    // user and the draft stay.
    await savedChanges.replace(texts.map((text) => text.replace(initialState.app.version, "0.9.0")));
    await startApp();
    const { entities, views } = store.getState();
    expect(read()).toEqual([]);
    expect(entities.users.currentUserId).toBe("ben");
    expect(views.channel.drafts.town?.draft).toBe("To be contin");
  });

  test("nothing went wrong unnoticed", () => {
    expect(device.failures).toEqual([]);
  });
});
