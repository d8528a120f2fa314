/*
 * Runs the read marks against a test team with a server and compares counts before and after each
 * action. The tests share one session and build on what earlier ones left in it, so they compare
 * differences or check first that something is unread. The later tests move the device's clock to
 * show which times are saved.
 */
import { afterEach, expect, test, vi } from "vitest";
import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import * as actions from "@/actions/channels/read_marks";
import { getPosts } from "@/actions/posts/received_posts";
import { getMyTeamUnreads } from "@/actions/teams/teams";
import { Preferences } from "@/model/constants/preferences";
import { getInt } from "@/selectors/preferences";
import { ChannelTypes } from "@/state/action_types/channels";
import { startTestTeam } from "@/testing/test_team";
import * as unused from "@/unused/actions/channels";

const session = await startTestTeam();

/**
 * Reads the state anew at each call, so a result is a snapshot to compare with later ones. With 12
 * posts in the channel and 9 read, `posts` is 3; a missing record counts as 0.
 */
const getUnread = (id: string) => {
  const { channels, myMembers } = session.entities.channels;
  const member = myMembers[id];
  const team = session.entities.teams.myMembers[session.getTeamId()];
  return {
    posts: (channels[id]?.total_msg_count ?? 0) - (member?.msg_count ?? 0),
    mentions: member?.mention_count ?? 0,
    inTeam: [team?.msg_count ?? 0, team?.mention_count ?? 0],
  };
};

test("after reading, device and server count the same", async () => {
  const ids = ["general", "engineering", "releases"].map((name) => session.getChannel(name).id);
  const [general = "", engineering = "", releases = ""] = ids;
  // Without unread posts at the start, the zeros below would prove nothing.
  expect(ids.map(getUnread).every(({ posts }) => posts > 0)).toBe(true);
  await session.run(actions.markChannelAsRead(general, engineering));
  // The same channel given twice must be taken off the team's count only once, which the
  // comparison with the server's counts at the end would show.
  await session.run(actions.markChannelAsRead(releases, releases));
  const read = ids.map(getUnread);
  expect(read).toMatchObject(ids.map(() => ({ posts: 0, mentions: 0 })));

  // `markChannelAsRead` resolves without waiting for the server to be told. Loading the counts
  // before both requests are out could bring back the old ones.
  await vi.waitFor(async () => {
    expect(await session.server.requests({ path: "/channels/members/me/view" })).toHaveLength(2);
  });
  await session.run(fetchMyChannelsAndMembers(session.getTeamId()));
  await session.run(getMyTeamUnreads());
  expect(ids.map(getUnread)).toEqual(read);
});

test.each([
  ["a post", [], "all", { posts: 1, mentions: 0, inTeam: [1, 0] }],
  ["a post that names others", ["other"], "all", { posts: 1, mentions: 0, inTeam: [1, 0] }],
  ["a post that names the user", ["me"], "all", { posts: 1, mentions: 1, inTeam: [1, 1] }],
  ["a post where only mentions count", [], "mention", { posts: 0, mentions: 0, inTeam: [0, 0] }],
  ["a mention where only mentions count", ["me"], "mention", { posts: 0, mentions: 1, inTeam: [0, 1] }],
] as const)("%s in a channel that nobody reads", async (_title, mentions, mark_unread, added) => {
  const { id } = session.getChannel("engineering");
  const data = { channel_id: id, notifyProps: { mark_unread } };
  // Every row sets this itself, since they all use the same channel and the setting of the row
  // before would otherwise stay.
  session.store.dispatch({ type: ChannelTypes.RECEIVED_CHANNEL_PROPS, data });
  const before = getUnread(id);
  // The user's id is known only once the session runs, so the rows say `me` instead.
  const names = mentions.map((name) => (name === "me" ? session.entities.users.currentUserId : name));
  await session.run(actions.markChannelAsUnread(session.getTeamId(), id, names));
  const after = getUnread(id);
  // Unread posts pile up from row to row, so only what this one post added is compared.
  expect({
    posts: after.posts - before.posts,
    mentions: after.mentions - before.mentions,
    inTeam: after.inTeam.map((count, index) => count - (before.inTeam[index] ?? 0)),
  }).toEqual(added);
});

test("reading a channel where only mentions count hides nothing that is unread elsewhere in the team", async () => {
  const { id } = session.getChannel("engineering");
  const data = { channel_id: id, notifyProps: { mark_unread: "mention" } } as const;
  session.store.dispatch({ type: ChannelTypes.RECEIVED_CHANNEL_PROPS, data });
  const { posts, mentions, inTeam } = getUnread(id);
  // These are left over from the rows above that count all posts.
  expect(posts).toBeGreaterThan(0);
  await session.run(actions.markChannelAsRead(id, null, false));
  const [inPosts = 0, inMentions = 0] = inTeam;
  // The team's post count left these posts out, so it must stay as it was; taking them off would
  // hide posts of other channels. Mentions were counted there and do go: 2 in the team less 1 here
  // leaves 1.
  expect(getUnread(id)).toEqual({ posts: 0, mentions: 0, inTeam: [inPosts, inMentions - mentions] });
});

afterEach(() => vi.useRealTimers());

test("the time of the last look at a channel is saved every three hours", async () => {
  const { id } = session.getChannel("general");
  const getViewTime = () =>
    getInt(session.store.getState(), Preferences.CATEGORY_CHANNEL_APPROXIMATE_VIEW_TIME, id);
  const start = Date.now();
  // Only the date is faked, so that timers still run and requests can finish.
  vi.useFakeTimers({ toFake: ["Date"] });
  const hours = [0, 2, 3, 4];
  const saved = [];
  for (const hour of hours) {
    // The extra milliseconds put the third step just past three hours after the first save, and
    // rounding down to hours removes them again. The step at four hours is only one hour after
    // that save, so 3 stays.
    vi.setSystemTime(start + hour * 3_600_000 + hour);
    await session.run(unused.viewChannel(id));
    saved.push(Math.floor((getViewTime() - start) / 3_600_000));
  }
  expect(saved).toEqual([0, 0, 3, 3]);
});

test.each([-1, 1])("what was read is not new again where the clock is off by %i hour", async (hours) => {
  const { id } = session.getChannel("general");
  const getViewTime = () => session.entities.channels.myMembers[id]?.last_viewed_at;
  // An hour ahead, a view time taken from the device would cover the post written below; an hour
  // behind, it would fall short of posts already read.
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + hours * 3_600_000 });
  await session.run(actions.markChannelAsViewed(id));
  expect(getViewTime()).toBe(session.entities.channels.channels[id]?.last_post_at);

  const author = await session.meet();
  const { create_at } = await author.say(id, "Tea?");
  await session.run(getPosts(id));
  // Loading the post doesn't mark it as viewed; only the next call moves the time on to it.
  expect(getViewTime()).toBeLessThan(create_at);
  await session.run(actions.markChannelAsViewed(id));
  expect(getViewTime()).toBe(create_at);
});
