/*
 * Plays conversations between signed-in users against a real server: channels, mentions, pages of
 * posts, search and chats with people from outside. Requests go over HTTP, and what others learn
 * of them is read from the live sockets that are opened once for the whole file. Server, clients
 * and their heard events are shared and never reset, so the tests make channels of their own and
 * empty a client's events where an older one could be mistaken for the expected one.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { PostList, PostRecord } from "@/model/types/posts";
import type { TeamRecord } from "@/model/types/teams";
import type { ChatAccessRuleRecord } from "@/model/types/vendor";
import { DEMO_PASSWORD } from "./seed/demo";
import { type RunningServer, startServer } from "./start";
import { TestClient } from "./test_client";

let server: RunningServer;
let mara: TestClient;
let hana: TestClient;
let team: TeamRecord;

beforeAll(async () => {
  server = await startServer({ port: 0 });
  mara = await TestClient.signIn(server.url, "maralindqvist", DEMO_PASSWORD);
  hana = await TestClient.signIn(server.url, "hanakubik", DEMO_PASSWORD);
  // The first team in the list serves all tests that need a team in their path.
  [team] = await mara.get<[TeamRecord]>("/users/me/teams");
  // Both sockets must be open before the tests run, as they wait for events that their own
  // requests cause.
  await mara.connect();
  await hana.connect();
});

afterAll(() => server.close());

test("a channel from its creation to the archive", async () => {
  const { id } = await mara.createChannel("knots", "P");
  expect((await mara.hear("channel_created")).data.channel_id).toBe(id);
  // Mentions somebody who isn't in the channel yet, which makes the server answer the author with
  // an ephemeral warning.
  const notice = await mara.say(id, "@hanakubik look at this");
  // The post travels as JSON text inside the event, so it has to be parsed a second time.
  const warning = JSON.parse((await mara.hear("ephemeral_message")).data.post ?? "");
  // The offer to add people carries the id of the warning itself, not that of the message with the
  // mention.
  expect(warning.props.add_channel_member).toMatchObject({ post_id: warning.id, user_ids: [hana.userId] });

  // Forgets what was heard so far, so that the events below can only come from the requests below.
  hana.events.length = 0;
  await mara.send("POST", `/channels/${id}/members`, { user_id: hana.userId });
  expect((await hana.hear("user_added")).broadcast.channel_id).toBe(id);
  await mara.send("PUT", `/channels/${id}/patch`, { header: "Bowlines only" });
  expect(JSON.parse((await hana.hear("channel_updated")).data.channel ?? "")).toMatchObject({
    header: "Bowlines only",
  });
  // The message was written before hana joined: new members can read what came earlier.
  expect((await hana.get<PostList>(`/channels/${id}/posts`)).posts[notice.id]?.message).toBe(notice.message);

  await mara.send("DELETE", `/channels/${id}/members/${hana.userId}`);
  const removal = await hana.hear("user_removed");
  // Puts the channel from the data and the addressee from the broadcast into one object, to
  // compare both at once.
  expect({ ...removal.data, to: removal.broadcast.user_id }).toMatchObject({
    channel_id: id,
    to: hana.userId,
  });

  await mara.send("DELETE", `/channels/${id}`);
  // By now hana is no longer a member, yet hears of the archiving, because the event goes to the
  // team and not to the channel.
  expect((await hana.hear("channel_deleted")).broadcast.team_id).toBe(team.id);
  const channels = await mara.get<ChannelRecord[]>(`/users/me/teams/${team.id}/channels`);
  expect(channels.find((channel) => channel.id === id)).toBeUndefined();
});

test("channels are suggested, muted and refused", async () => {
  const { id } = await mara.createChannel("lookout");
  // Gives only the display names, in the order of the answer.
  const suggest = async (who: TestClient, term: string) => {
    const path = `/teams/${team.id}/channels/search_autocomplete?name=${term}`;
    return (await who.get<ChannelRecord[]>(path)).map((channel) => channel.display_name);
  };
  // Nobody added hana to this channel, so channels are suggested to people who haven't joined
  // them.
  expect(await suggest(hana, "lookout")).toEqual(["lookout"]);
  // The start of a username is enough to find a channel that is shown under that username.
  expect(await suggest(mara, "tomas")).toEqual(["tomasokafor"]);

  mara.events.length = 0;
  const choice = { channel_id: id, user_id: mara.userId, mark_unread: "mention" };
  await mara.send("PUT", `/channels/${id}/members/${mara.userId}/notify_props`, choice);
  const told = JSON.parse((await mara.hear("channel_member_updated")).data.channelMember ?? "");
  // Only mark_unread was sent; the event nevertheless tells the complete settings, with the
  // defaults for the rest.
  expect(told.notify_props).toEqual({ desktop: "default", push: "default", mark_unread: "mention" });
  // The channel is muted by the request above, so the command, which toggles, has to bring back
  // "all".
  await mara.send("POST", "/commands/execute", { command: "/mute", channel_id: id });
  expect((await mara.get<ChannelMemberRecord>(`/channels/${id}/members/me`)).notify_props).toMatchObject({
    mark_unread: "all",
  });

  const patch = (fields: object) => mara.send("PUT", `/channels/${id}/patch`, fields);
  expect(await patch({ purpose: "a".repeat(251) })).toMatchObject({ status: 400 });
  await mara.send("DELETE", `/channels/${id}`);
  // This purpose is short enough, so the refusal can only come from the archiving; the id in the
  // body tells it apart from the one for length.
  expect(await patch({ purpose: "To look out" })).toMatchObject({
    status: 400,
    body: { id: "store.sql_channel.update.archived_channel.app_error" },
  });
  expect(await mara.send("DELETE", `/channels/${id}`)).toMatchObject({
    status: 400,
    body: { id: "api.channel.delete_channel.deleted.app_error" },
  });
});

test("mentions are counted however they are written, and threads for those who follow them", async () => {
  const { id } = await mara.createChannel("calls");
  // Here hana adds herself, which works without an invitation by the channel's creator.
  await hana.send("POST", `/channels/${id}/members`, { user_id: hana.userId });
  // Switches on the kinds of mention that the cases need: the whole channel, the first name,
  // replies in threads and two keywords, one of them with a blank inside.
  await hana.send("PUT", "/users/me/patch", {
    notify_props: {
      channel: "true",
      comments: "any",
      first_name: "true",
      mention_keys: "low tide, caulking",
    },
  });
  // Writing the root makes hana a follower of its thread, which the case with root_id relies on.
  const root = await hana.say(id, "Who is at the pier?");
  // Viewing the channel first sets the count back to 0, so the result belongs to this one message
  // and the cases don't add up.
  const countAfter = async (message: string, more = {}) => {
    await hana.send("POST", "/channels/members/me/view", { channel_id: id });
    await mara.say(id, message, more);
    return (await hana.get<ChannelMemberRecord>(`/channels/${id}/members/me`)).mention_count;
  };
  // Each case holds a message, its extra fields and the expected count. Capitals and a full stop
  // after the name don't matter, and the "me" case counts only as a reply in hana's thread. The
  // last three must not count: a name inside code, "hana" in the middle of "shanahan", and an @
  // that directly follows a word.
  const cases: [string, object, number][] = [
    ["@hanakubik, come down", {}, 1],
    ["@HanaKubik.", {}, 1],
    ["@channel lunch", {}, 1],
    ["ask hana", {}, 1],
    ["Low tide at noon", {}, 1],
    ["me", { root_id: root.id }, 1],
    ["`@hanakubik` is how you write it", {}, 0],
    ["shanahan", {}, 0],
    ["mail@hanakubik", {}, 0],
  ];
  for (const [message, more, expected] of cases) {
    // The message stands on both sides so that a failure shows which case it was.
    expect([message, await countAfter(message, more)]).toEqual([message, expected]);
  }
});

test("pages of posts meet without gaps, and changes since a moment include what was deleted", async () => {
  const { id } = await mara.createChannel("pages");
  const posts: PostRecord[] = [];
  for (let index = 0; index < 5; index += 1) {
    posts.push(await mara.say(id, `post ${index}`));
  }
  const [first, second, third, fourth, fifth] = posts.map((post) => post.id);
  const order = async (query: string) => (await mara.get<PostList>(`/channels/${id}/posts?${query}`)).order;
  // Newest first: with five posts and two to a page, page 0 holds the fifth and the fourth.
  expect(await order("page=0&per_page=2")).toEqual([fifth, fourth]);
  // The post named in "before" isn't repeated, so this page starts with the third; page 1 then
  // holds only the first, and none is skipped or given twice.
  expect(await order(`before=${fourth}&page=0&per_page=2`)).toEqual([third, second]);
  expect(await order(`before=${fourth}&page=1&per_page=2`)).toEqual([first]);
  // Gives the two posts that directly follow the second, not the two newest: the fifth is left for
  // the next page. The order within the page is still newest first.
  expect(await order(`after=${second}&page=0&per_page=2`)).toEqual([fourth, third]);

  const reply = await hana.say(id, "no member");
  expect(reply).toMatchObject({ status_code: 403 });
  // The fifth post was created at exactly this moment and is missing from the result below, so
  // "since" means later than, not from.
  const since = posts[4]?.create_at ?? 0;
  await mara.send("PUT", `/posts/${first}/patch`, { message: "changed" });
  await mara.send("DELETE", `/posts/${second}`);
  const changed = await mara.get<PostList>(`/channels/${id}/posts?since=${since}`);
  // The first post is old but was edited, and the second was deleted; both count as changes, and
  // the deleted one comes with its delete_at so that clients can remove it.
  expect(changed.order).toEqual([second, first]);
  expect(changed.posts[second ?? ""]?.delete_at).toBeGreaterThan(since);
  expect(changed.posts[first ?? ""]).toMatchObject({ message: "changed" });
  expect((await mara.send("GET", `/posts/${second}/thread`)).status).toBe(404);
  // An ordinary page leaves the deleted post out, and asking for more than there are gives the
  // four that remain.
  expect(await order("page=0&per_page=9")).toEqual([fifth, fourth, third, first]);
});

test("search finds words, phrases and people, and leaves out what it should", async () => {
  const { id } = await mara.createChannel("finds");
  await hana.send("POST", `/channels/${id}/members`, { user_id: hana.userId });
  const { create_at } = await mara.say(id, "Zanzibar sails at dawn");
  await hana.say(id, "Dawn over Zanzibar, said @maralindqvist");
  await mara.say(id, "Zanzibari #spices");
  const search = async (terms: string, more = {}) => {
    const { body } = await mara.send<PostList>("POST", `/teams/${team.id}/posts/search`, { terms, ...more });
    // The three posts begin with different words, so the first word is enough to tell which were
    // found, and in which order.
    return body.order.map((post) => body.posts[post]?.message.split(" ")[0]);
  };
  const today = new Date(create_at).toISOString().slice(0, 10);
  // Adding 36 hours leads to a later UTC date at any hour of the day: from 08:00 to the next day,
  // from 20:00 to the one after.
  const tomorrow = new Date(Date.now() + 36 * 60 * 60 * 1000).toISOString().slice(0, 10);
  // Words match from their start and in any case, so "zanzibar" also finds "Zanzibari". Several
  // words must all occur unless is_or_search is set, and a minus excludes. Filters work with or
  // without a blank after the colon, and a quote that is never closed still makes a phrase. With
  // one result to a page, page 1 holds the second newest, "Dawn". Blank terms find nothing.
  const cases: [string, object, string[]][] = [
    ["zanzibar", {}, ["Zanzibari", "Dawn", "Zanzibar"]],
    ["zanzibar dawn", {}, ["Dawn", "Zanzibar"]],
    ["spices sails", { is_or_search: true }, ["Zanzibari", "Zanzibar"]],
    ['"sails at"', {}, ["Zanzibar"]],
    ["zanzibar -dawn", {}, ["Zanzibari"]],
    ["zanzibar from: hanakubik", {}, ["Dawn"]],
    ["zanzibar in:finds #spices", {}, ["Zanzibari"]],
    ["zanzibar in:general", {}, []],
    ["@maralindqvist in:finds", {}, ["Dawn"]],
    [`zanzibar before: ${tomorrow}`, { per_page: 1, page: 1 }, ["Dawn"]],
    [`zanzibar after: ${tomorrow}`, {}, []],
    [`zanzibar on: ${today}`, {}, ["Zanzibari", "Dawn", "Zanzibar"]],
    ['"sails at', {}, ["Zanzibar"]],
    ["  ", {}, []],
  ];
  for (const [terms, more, expected] of cases) {
    expect([terms, await search(terms, more)]).toEqual([terms, expected]);
  }
});

test("a chat with somebody from outside follows the rules of both", async () => {
  const gregor = await TestClient.signIn(server.url, "gregorwalsh", DEMO_PASSWORD);
  const { id } = (await mara.send<ChannelRecord>("POST", "/channels/external", [mara.userId, gregor.userId]))
    .body;
  // Asks for the rule that one person has towards the other; without a rule the result is
  // undefined.
  const mode = async (who: TestClient, other: TestClient) => {
    const { body } = await who.send<ChatAccessRuleRecord[]>("POST", "/users/me/rules/ids", [other.userId]);
    return body[0]?.mode;
  };
  const choose = (who: TestClient, other: TestClient, rule: string) => {
    const choice = { rule, ignorefor: "", ignoretype: "hours", presence: "yes" };
    return who.send("PUT", "/users/me/rules", { ...choice, otherUserId: other.userId, channelId: id });
  };
  expect([await mode(mara, gregor), await mode(gregor, mara)]).toEqual([10, 12]);
  // Each step names who chooses, about whom and what, then the modes expected for mara and for
  // gregor. The steps build on each other, so their order matters: after "block" the modes are 13
  // and 24, and the next choice starts from there. One person's choice can change the modes of
  // both.
  const steps: [TestClient, TestClient, string, number, number][] = [
    [mara, gregor, "once", 11, 12],
    [mara, gregor, "block", 13, 24],
    [gregor, mara, "ignore", 99, 99],
    [mara, gregor, "never", 23, 14],
  ];
  for (const [who, other, rule, mine, theirs] of steps) {
    // Every step causes an event of the same name, so an older one must not be left to answer for
    // this step.
    mara.events.length = 0;
    expect((await choose(who, other, rule)).body).toEqual({ status: "OK" });
    expect([rule, await mode(mara, gregor), await mode(gregor, mara)]).toEqual([rule, mine, theirs]);
    // Whoever chooses, mara is told her own mode: when gregor picks "ignore", her event carries
    // 99.
    expect((await mara.hear("outside_mode_change")).data).toEqual({ otherUser: gregor.userId, mode: mine });
  }
  // The last step, "never", still holds here, so the message is refused.
  expect(await mara.say(id, "Hello?")).toMatchObject({ status_code: 403 });
  // Nobody could come back.
  expect((await mara.send("DELETE", `/channels/${id}/members/${mara.userId}`)).status).toBe(400);
});
