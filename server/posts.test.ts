/*
 * Checks over HTTP and through live events how posts, their reactions, previews and channel names
 * behave. One server, two signed-in people and one channel are shared by the tests, while `post`
 * is written anew before each of them. Mara mostly acts; Hana's connection then has to report the
 * change, and the event is compared with the answer Mara got. The last test changes the server's
 * configuration and archives the shared channel, so a test that needs an open channel has to come
 * before it.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { CustomEmojiRecord } from "@/model/types/emojis";
import type { PostList, PostRecord } from "@/model/types/posts";
import { createControlClient } from "./control_client";
import { DEMO_PASSWORD } from "./seed/demo";
import { loadFile } from "./seed/seed_files";
import { startServer } from "./start";
import { TestClient } from "./test_client";

/**
 * Port 0 lets the system pick a free port, so the address has to be taken from `server.url`.
 */
const server = await startServer({ port: 0, controls: true });
const controls = createControlClient(server.url);
let mara: TestClient;
let hana: TestClient;
let channelId: string;
let post: PostRecord;

beforeAll(async () => {
  mara = await TestClient.signIn(server.url, "maralindqvist", DEMO_PASSWORD);
  hana = await TestClient.signIn(server.url, "hanakubik", DEMO_PASSWORD);
  // Hana connects before the channel exists, so that what happens in it later can reach her.
  await hana.connect();
  channelId = (await mara.createChannel("knots")).id;
  await hana.send("POST", `/channels/${channelId}/members`, { user_id: hana.userId });
});

// Hana has to hear of the post before a test goes on, so its own events come after this one.
beforeEach(async () => {
  post = await mara.say(channelId, "A bowline, then");
  await hana.hear("posted");
});

afterAll(() => server.close());

/**
 * The default is worked out at each call, so it follows the `post` that `beforeEach` has just
 * replaced.
 */
const read = async (id = post.id) => (await hana.get<PostRecord>(`/posts/${id}`)).metadata?.reactions;

test("reactions come and go before everybody's eyes, custom ones with their emoji", async () => {
  const form = new FormData();
  form.append("emoji", JSON.stringify({ name: "bowline" }));
  form.append("image", new Blob([new Uint8Array(loadFile("emoji_old_rope.png").content)]));
  const { body: emoji } = await mara.send<CustomEmojiRecord>("POST", "/emoji", form);
  expect(JSON.parse((await hana.hear("emoji_added")).data.emoji ?? "")).toEqual(emoji);
  // The same form again asks for a name that is now taken.
  expect(await mara.send("POST", "/emoji", form)).toMatchObject({ status: 400 });

  const wanted = { post_id: post.id, emoji_name: "bowline" };
  const { status, body: reaction } = await mara.send("POST", "/reactions", wanted);
  expect([status, reaction]).toMatchObject([201, { ...wanted, user_id: mara.userId }]);
  expect(JSON.parse((await hana.hear("reaction_added")).data.reaction ?? "")).toEqual(reaction);
  // Reacting twice with one emoji gives back the first record, and the list below still holds one
  // entry.
  expect((await mara.send("POST", "/reactions", wanted)).body).toEqual(reaction);
  expect(await read()).toEqual([reaction]);

  // The new text names no emoji, so the custom one in `emojis` has to come from the reaction.
  const { body: edited } = await mara.send<PostRecord>("PUT", `/posts/${post.id}/patch`, { message: "No" });
  expect(edited.metadata).toMatchObject({ reactions: [reaction], emojis: [emoji] });
  await mara.send("DELETE", `/users/me/posts/${post.id}/reactions/bowline`);
  expect(JSON.parse((await hana.hear("reaction_removed")).data.reaction ?? "")).toEqual(reaction);
  expect(await read()).toEqual([]);
  expect(await mara.send("POST", "/reactions", { ...wanted, emoji_name: "a b" })).toMatchObject({
    status: 400,
  });
});

test("a post says what its links and pictures are", async () => {
  const article = `${server.url}/demo/error-messages`;
  const picture = `${server.url}/demo/tide_curve.png`;
  const short = `${server.url}/demo/pier`;
  const elsewhere = "https://example.test/a";
  const preview = expect.objectContaining({ title: "How we write error messages" });
  const target = `${server.url}/demo/harbour_morning.png`;
  // A case holds the message, its exact embeds and pictures that must be measured. In the fourth,
  // the article stands in code and gives nothing, the Markdown picture is measured without an
  // embed, and the short address becomes the link, measured under the picture it leads to. In the
  // fifth, the named link gets no embed, and the "!" is not part of the bare address.
  const cases: [string, object[], string[]][] = [
    ["No link at all", [], []],
    [`See ${article}.`, [{ type: "opengraph", url: article, data: preview }], [target]],
    [picture, [{ type: "image", url: picture }], [picture]],
    [`\`${article}\` ![tide](${picture} "now") ${short}`, [{ type: "link", url: short }], [picture, target]],
    [`[Handbook](${article}) ${elsewhere}!`, [{ type: "link", url: elsewhere }], []],
  ];
  for (const [message, embeds, pictures] of cases) {
    const { body } = await mara.send<PostRecord>("PUT", `/posts/${post.id}/patch`, { message });
    // The message stands on both sides so that a failure shows which case it belongs to.
    expect([message, body.metadata?.embeds]).toEqual([message, embeds]);
    const sizes = Object.entries(body.metadata?.images ?? {});
    // More pictures than listed are allowed here; an empty list accepts whatever comes.
    expect([message, sizes.map(([url]) => url)]).toEqual([message, expect.arrayContaining(pictures)]);
    expect(sizes.filter(([, { width, height }]) => !(width > 0 && height > 0))).toEqual([]);
  }
  const found = await mara.get(`/redirect_location?url=${encodeURIComponent(short)}`);
  expect(found).toEqual({ location: target });
  expect((await mara.send("POST", "/opengraph", { url: article })).body).toEqual(preview);
});

test("a post tells what the public channels are called that it names", async () => {
  // One name of four is expected: "~design" stands in code, and "mail~general" has a letter before
  // its tilde.
  const message = "~data-questions or ~release-crew? Not `~design`, mail~general";
  const names = { "data-questions": { display_name: "Data Questions" } };
  const { body } = await mara.send<PostRecord>("PUT", `/posts/${post.id}/patch`, { message });
  expect(body.props).toEqual({ channel_mentions: names });
  expect((await mara.say(channelId, message)).props).toEqual({ channel_mentions: names });
});

test("a post is edited, pinned and deleted for all, by those who may", async () => {
  // The reply is needed at the end, where deleting its root has to make it unreachable too.
  const reply = await hana.say(channelId, "Two", { root_id: post.id });
  expect(await hana.send("PUT", `/posts/${post.id}/patch`, { message: "Mine" })).toMatchObject({
    status: 403,
  });
  expect(await hana.send("DELETE", `/posts/${post.id}`)).toMatchObject({ status: 403 });

  // The whole post is sent back with a new message, as a client may do. `update_at` must grow
  // strictly, even if the edit falls into the same millisecond as the post.
  const { body: edited } = await mara.send<PostRecord>("PUT", `/posts/${post.id}/patch`, {
    ...post,
    message: "A clove hitch",
  });
  expect(edited.update_at).toBeGreaterThan(post.update_at);
  expect(JSON.parse((await hana.hear("post_edited")).data.post ?? "")).toEqual(edited);

  // Hana may pin what she may not edit, and pinning is announced as an edit.
  await hana.send("POST", `/posts/${post.id}/pin`);
  expect(JSON.parse((await hana.hear("post_edited")).data.post ?? "")).toMatchObject({ is_pinned: true });
  expect((await mara.get<PostList>(`/channels/${channelId}/pinned`)).order).toEqual([post.id]);
  await mara.send("POST", `/posts/${post.id}/unpin`);
  expect((await mara.get<PostList>(`/channels/${channelId}/pinned`)).order).toEqual([]);

  await mara.send("DELETE", `/posts/${post.id}`);
  expect(JSON.parse((await hana.hear("post_deleted")).data.post ?? "")).toMatchObject({ id: post.id });
  expect((await hana.send("GET", `/posts/${reply.id}`)).status).toBe(404);
});

test("what is too old, said by the system or archived stays as it is", async () => {
  const edit = (id: string) => mara.send("PUT", `/posts/${id}/patch`, { message: "Later" });
  // Written in Mara's name, so that the refusal comes from the type of the post and not from its
  // author.
  const notice = await controls.postAs("maralindqvist", channelId, "Hello", { type: "system_join_channel" });
  expect(await edit(notice.id)).toMatchObject({ status: 400 });
  await controls.setConfig({ PostEditTimeLimit: "0" });
  expect(await edit(post.id)).toMatchObject({ status: 400, body: { message: expect.any(String) } });
  // "-1" lifts the time limit. Without this step the refusals after archiving could come from the
  // limit instead.
  await controls.setConfig({ PostEditTimeLimit: "-1" });
  expect(await edit(post.id)).toMatchObject({ status: 200 });

  await mara.send("DELETE", `/channels/${channelId}`);
  expect(await edit(post.id)).toMatchObject({ status: 400 });
  expect(await mara.send("POST", "/reactions", { post_id: post.id, emoji_name: "anchor" })).toMatchObject({
    status: 400,
  });
  expect(await mara.send("DELETE", `/posts/${post.id}`)).toMatchObject({ status: 400 });
});
