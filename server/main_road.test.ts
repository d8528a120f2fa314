/*
 * Follows two people through one long visit to a running server: sign-in, presence, typing, a post
 * with a mention, reading and logging out. Requests go over HTTP, and the sockets of both clients
 * show what they hear of each other. The steps depend on their order, since events are awaited one
 * after another and counts are compared with those taken earlier.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { PostList, PostRecord } from "@/model/types/posts";
import type { TeamRecord, TeamUnreadRecord } from "@/model/types/teams";
import { DEMO_PASSWORD } from "./seed/demo";
import { type RunningServer, startServer } from "./start";
import { TestClient } from "./test_client";

let server: RunningServer;

beforeAll(async () => {
  server = await startServer({ port: 0 });
});

afterAll(() => server.close());

test("two people sign in, talk live, read, and leave", async () => {
  // One signs in with capitals in the username, the other with a mail address; both are accepted.
  const mara = await TestClient.signIn(server.url, "MaraLindqvist", DEMO_PASSWORD);
  const tomas = await TestClient.signIn(server.url, "tomasokafor@sea.test", DEMO_PASSWORD);
  await mara.connect();
  // Her own coming online is heard first and set aside, so that the next event is about `tomas`.
  await mara.hear("status_change");
  await tomas.connect();
  expect((await mara.hear("status_change")).data).toEqual({ user_id: tomas.userId, status: "online" });

  const [team] = await tomas.get<[TeamRecord]>("/users/me/teams");
  const channels = await tomas.get<ChannelRecord[]>(`/users/me/teams/${team.id}/channels`);
  const members = await tomas.get<ChannelMemberRecord[]>(`/users/me/teams/${team.id}/channels/members`);
  expect(members.map((member) => member.channel_id)).toEqual(channels.map((channel) => channel.id));
  const general = channels.find((channel) => channel.name === "general") ?? expect.fail("no landing channel");
  // Reads the channel first, so that the counts below change by the new post alone.
  await tomas.send("POST", "/channels/members/me/view", { channel_id: general.id });
  const unread = () => tomas.get(`/channels/${general.id}/members/me`);
  const countUnread = () => tomas.get<[TeamUnreadRecord]>("/users/me/teams/unread");
  const before = await countUnread();

  mara.tell("user_typing", { channel_id: general.id, parent_id: "" });
  expect((await tomas.hear("typing")).data.user_id).toBe(mara.userId);

  const sent = {
    channel_id: general.id,
    message: "@tomasokafor the tide turns",
    pending_post_id: `${mara.userId}:1`,
  };
  const { status, body: post } = await mara.send<PostRecord>("POST", "/posts", sent);
  expect({ status, pending: post.pending_post_id }).toEqual({ status: 201, pending: sent.pending_post_id });
  for (const listener of [mara, tomas]) {
    const { data } = await listener.hear("posted");
    expect(JSON.parse(data.post ?? "")).toEqual(post);
    expect(JSON.parse(data.mentions ?? "")).toEqual([tomas.userId]);
  }

  // Sending the same pending id again gives back the first post. The page below shows that it was
  // stored once: the entry after it is a different one.
  const again = await mara.send<PostRecord>("POST", "/posts", sent);
  expect(again.body.id).toBe(post.id);
  const page = await tomas.get<PostList>(`/channels/${general.id}/posts?page=0&per_page=2`);
  expect(page.order[0]).toBe(post.id);
  expect(page.order[1]).not.toBe(post.id);

  // `general` was fetched before the post, so its total is the old one: all is read but the new
  // message. After the view further down, the count is one higher.
  expect(await unread()).toMatchObject({ msg_count: general.total_msg_count, mention_count: 1 });
  const [{ msg_count, mention_count }] = before;
  expect((await countUnread())[0]).toMatchObject({
    msg_count: msg_count + 1,
    mention_count: mention_count + 1,
  });
  await tomas.send("POST", "/channels/members/me/view", { channel_id: general.id });
  expect((await tomas.hear("channel_viewed")).broadcast.user_activity).toBe(tomas.userId);
  expect(await unread()).toMatchObject({ msg_count: general.total_msg_count + 1, mention_count: 0 });
  expect(await countUnread()).toEqual(before);

  expect((await tomas.send("POST", "/users/logout")).body).toEqual({ status: "OK" });
  expect((await mara.hear("status_change")).data).toEqual({ user_id: tomas.userId, status: "offline" });
  // The same client asks again after logging out and is told that its session has expired.
  expect((await tomas.send("GET", "/users/me")).body).toMatchObject({
    id: "api.context.session_expired.app_error",
    status_code: 401,
  });
});
