/*
 * Follows memberships through joining, leaving, adding and removing, mostly against a test team
 * whose server can be told to fail or delay a request. Leaving shows in the store before the
 * server answers, so those tests check twice: at once, and again when the outbox is empty or the
 * membership is back. Where the server's own view counts, a second person is signed in to change
 * or read it. The last test needs no team and uses a stubbed server with a seeded store.
 */
import { expect, test, vi } from "vitest";
import * as actions from "@/actions/channels/channel_members";
import { searchChannelsTemp } from "@/actions/channels/channels";
import { buildChannelMember, seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";
import { startTestTeam } from "@/testing/test_team";
import * as unused from "@/unused/actions/channels";

const session = await startTestTeam();

const getMyId = () => session.entities.users.currentUserId;
/**
 * Asks the store only. Whether the server agrees has to be checked separately.
 */
const isMember = (channelId: string) => Object.hasOwn(session.entities.channels.myMembers, channelId);

// The second row ignores the id it is given and passes the channel's name instead, so both ways of
// `joinChannel` are taken.
test.each([
  ["id", (id: string) => actions.joinChannel(getMyId(), session.getTeamId(), id)],
  ["name", () => actions.joinChannel(getMyId(), session.getTeamId(), "", "data-questions")],
])("a public channel is joined by its %s", async (_title, join) => {
  // The search finds a channel by its term without joining it, which gives the id to compare with.
  const [found] = await session.run(searchChannelsTemp(session.getTeamId(), "data-questions"));
  const { channel } = await session.run(join(found?.id ?? ""));
  expect(channel.id).toBe(found?.id);
  expect([isMember(channel.id), session.getChannel("data-questions")]).toEqual([true, channel]);
});

// A channel without a team is not joined: its existing membership is read, so no POST for members
// may reach the server.
test("a conversation that is reached by its name is nothing to join", async () => {
  const [direct] = Object.values(session.entities.channels.channels).filter(({ type }) => type === "E");
  const { member } = await session.run(actions.joinChannel(getMyId(), session.getTeamId(), "", direct?.name));
  expect(member).toMatchObject({ channel_id: direct?.id, user_id: getMyId() });
  expect(await session.server.requests({ method: "POST", path: "/channels/*/members" })).toEqual([]);
});

test("a channel that can't be read after joining it is not stored", async () => {
  const [found] = await session.run(searchChannelsTemp(session.getTeamId(), "data-questions"));
  const id = found?.id ?? "";
  // Only the GET fails. The POST before it has gone through, but `askToJoin` gives both answers or
  // none, so nothing is stored.
  await session.server.failNext({ method: "GET", path: `/channels/${id}` });
  const { error } = await session.store.dispatch(actions.joinChannel(getMyId(), session.getTeamId(), id));
  expect([error === undefined, isMember(id)]).toEqual([false, false]);
});

test("a channel is left at once, and is back when the server refuses", async () => {
  const design = session.getChannel("design");
  await session.run(actions.leaveChannel(design.id));
  // Checked without waiting, as the store must change before the server has answered.
  expect(isMember(design.id)).toBe(false);

  const general = session.getChannel("general");
  const held = session.entities.channels.myMembers[general.id];
  await session.run(actions.leaveChannel(general.id));
  expect(isMember(general.id)).toBe(false);
  // The refusal comes later and rolls the leaving back. The membership must equal the one held
  // before, counts and settings included.
  await vi.waitFor(() => expect(session.entities.channels.myMembers[general.id]).toEqual(held));
  // The rollback concerns one channel: the leaving that the server accepted stays in force.
  expect(isMember(design.id)).toBe(false);
  expect(session.store.getState().offline.outbox).toEqual([]);
});

test("leaving a channel that one is no longer in is no failure", async () => {
  const { id } = session.getChannel("release-crew");
  const admin = await session.meet();
  // Ends the membership on the server first, so that the user's own request has nothing left to
  // remove.
  await admin.send("DELETE", `/channels/${id}/members/${getMyId()}`);
  const onRefused = vi.fn();
  await session.run(actions.leaveChannel(id, onRefused));
  await vi.waitFor(() => expect(session.store.getState().offline.outbox).toEqual([]));
  // `askToLeave` takes a refusal as success once the user turns out not to be a member, so there
  // is no rollback and the handler is not called.
  expect([isMember(id), onRefused.mock.calls]).toEqual([false, []]);
});

// The two rows cover two dangers: a DELETE still under way when the user joins again, and a failed
// one that waits in the outbox to be sent once more.
test.each([
  ["is slow to hear of it", "delayNext", 300],
  ["stumbles at first", "failNext", undefined],
] as const)("whoever leaves and joins again is in, also when the server %s", async (_what, hinder, delay) => {
  const { id } = session.getChannel("design");
  const leaving = { method: "DELETE", path: "/channels/*/members/*" } as const;
  await (hinder === "delayNext"
    ? session.server.delayNext(leaving, delay)
    : session.server.failNext(leaving));
  await session.run(actions.leaveChannel(id));
  await session.run(actions.joinChannel(getMyId(), session.getTeamId(), id));
  // Waits up to 5000 ms for the outbox to empty, so that a late repeat of the DELETE would have
  // done its harm before the check.
  await vi.waitFor(() => expect(session.store.getState().offline.outbox).toEqual([]), 5000);
  const admin = await session.meet();
  const { status } = await admin.send("GET", `/channels/${id}/members/${getMyId()}`);
  // Store and server must agree: the user is held as a member, and the server answers 200 for the
  // membership.
  expect([isMember(id), status]).toEqual([true, 200]);
});

test("people are added to a channel and removed from it", async () => {
  const { id } = session.getChannel("release-crew");
  const { userId } = await session.meet("ottowexler");
  const getMembers = () => ({
    count: session.entities.channels.stats[id]?.member_count,
    isIn: Object.hasOwn(session.entities.channels.membersInChannel[id] ?? {}, userId),
  });
  // Loads the count first, as adding and removing are checked against it: n, then n + 1, then n
  // again.
  const { member_count } = await session.run(actions.getChannelStats(id));
  await session.run(actions.addChannelMember(id, userId));
  expect(getMembers()).toEqual({ count: member_count + 1, isIn: true });
  await session.run(actions.removeChannelMember(id, userId));
  expect(getMembers()).toEqual({ count: member_count, isIn: false });
});

test("a page of members comes with the people who are not known yet", async () => {
  const members = await session.run(actions.getChannelMembers(session.getChannel("release-crew").id));
  // The profiles are loaded without being awaited, hence the wait. The comparison is exact, so a
  // missing profile fails it, and so does one of somebody outside the channel.
  await vi.waitFor(() =>
    expect(Object.keys(session.entities.users.profiles).sort()).toEqual(
      members.map((member) => member.user_id).sort(),
    ),
  );
});

// The member starts with `push` alone. On 200 the new setting joins it, and on 500 the old one
// must still be there.
test.each([
  [200, { push: "all", mark_unread: "mention" }],
  [500, { push: "all" }],
])("when the server answers %i to new notification settings, they are %o", async (status, expected) => {
  stubServer({ "PUT /channels/town/members/me/notify_props": { status } });
  const member = buildChannelMember({ channel_id: "town", notify_props: { push: "all" } });
  const store = createTestStore(seedState({ channels: { myMembers: { town: member } } }));
  await store.dispatch(unused.updateChannelNotifyProps("me", "town", { mark_unread: "mention" }));
  expect(store.getState().entities.channels.myMembers.town?.notify_props).toMatchObject(expected);
  // Gives the globals back, so that a stub doesn't outlast its row.
  vi.unstubAllGlobals();
});
