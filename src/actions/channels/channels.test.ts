/*
 * Reloading a team's channels and memberships is tested here against changes that happen behind
 * the client's back or while the answers are on their way. A reload has to drop what has ended,
 * yet keep what the user has joined, left or muted in the meantime. Requests are delayed to force
 * that overlap, and the store's channel state is compared by identity where nothing may change.
 */
import { expect, test, vi } from "vitest";

import { joinChannel, leaveChannel } from "@/actions/channels/channel_members";
import * as actions from "@/actions/channels/channels";
import { handleEvent } from "@/actions/live/live_events";
import { getOtherChannels } from "@/selectors/channels";
import { startTestTeam } from "@/testing/test_team";
import { updateChannelNotifyProps } from "@/unused/actions/channels";

const session = await startTestTeam();

const getRequest = (name: "myChannels" | "getChannels") =>
  session.store.getState().requests.channels[name].status;

test("a reload drops the memberships that have ended meanwhile and no others", async () => {
  const { currentUserId } = session.entities.users;
  // This stays the state from before the reload, as the store replaces its objects and doesn't
  // alter them.
  const held = session.entities.channels.myMembers;
  const lost = session.getChannel("design").id;
  const admin = await session.meet();
  // Another user ends the membership on the server, and no event about it is passed to the client.
  await admin.send("DELETE", `/channels/${lost}/members/${currentUserId}`);

  await session.run(actions.fetchMyChannelsAndMembers(session.getTeamId()));
  const { [lost]: _lost, ...kept } = held;
  const { myMembers, membersInChannel, channels } = session.entities.channels;
  expect(Object.keys(myMembers)).toEqual(Object.keys(kept));
  // Direct conversations belong to no team, so a reload of one team could wrongly take them for
  // ended.
  expect(Object.keys(kept).some((id) => channels[id]?.type === "D")).toBe(true);
  expect(membersInChannel[lost]).not.toHaveProperty(currentUserId);
});

test("a channel that is joined while the others load is kept", async () => {
  const teamId = session.getTeamId();
  await session.server.delayNext({ path: "/users/me/teams/*/channels" }, 100);
  // Not awaited, so that the join below happens while the list of channels is held back.
  const load = session.run(actions.fetchMyChannelsAndMembers(teamId));
  const { currentUserId } = session.entities.users;
  const { channel } = await session.run(joinChannel(currentUserId, teamId, "", "data-questions"));
  const { members } = await load;
  // Proves that the loaded memberships are from before the join. Without this the next check could
  // pass with no overlap at all.
  expect(members.map(({ channel_id }) => channel_id)).not.toContain(channel.id);
  expect(session.entities.channels.myMembers).toHaveProperty(channel.id);
});

test("a channel that is left stays left, whatever the server still says", async () => {
  const { id } = session.getChannel("design");
  // Holds up the request that ends the membership, so the reload runs while leaving is still under
  // way.
  await session.server.delayNext({ path: "/channels/*/members/*" }, 200);
  session.store.dispatch(leaveChannel(id));
  await session.run(actions.fetchMyChannelsAndMembers(session.getTeamId()));
  expect(session.entities.channels.myMembers).not.toHaveProperty(id);
});

test("a channel that is muted while all load stays muted", async () => {
  const { id: channelId } = session.getChannel("design");
  await session.server.delayNext({ path: "/users/me/teams/*/channels" }, 100);
  const load = session.run(actions.fetchMyChannelsAndMembers(session.getTeamId()));
  const { currentUserId } = session.entities.users;
  await session.run(updateChannelNotifyProps(currentUserId, channelId, { mark_unread: "mention" }));
  const member = session.entities.channels.myMembers[channelId];
  // The live event carries the member as JSON text, already with the new setting.
  const event = { event: "channel_member_updated", seq: 1, data: { channelMember: JSON.stringify(member) } };
  await session.store.dispatch(handleEvent({ ...event, broadcast: {} }));
  // Checking earlier would prove little, since the older membership could still arrive and undo
  // the mute.
  await load;
  expect(session.entities.channels.myMembers[channelId]?.notify_props?.mark_unread).toBe("mention");
});

test("a channel that was archived unheard is no longer one to join", async () => {
  const { id } = session.getChannel("design");
  const admin = await session.meet();
  await admin.send("DELETE", `/channels/${id}`);
  await session.run(actions.fetchMyChannelsAndMembers(session.getTeamId()));
  const readJoinable = () => getOtherChannels(session.store.getState(), false).map((channel) => channel.id);
  // The reload may finish before the archived channel drops out of the list, hence the waiting.
  await vi.waitFor(() => expect(readJoinable()).not.toContain(id));
});

test("a team that comes only in part changes nothing", async () => {
  const before = session.entities.channels;
  // Only the memberships fail; the channels themselves still arrive and must not be stored alone.
  await session.server.failNext({ path: "/users/me/teams/*/channels/members" });
  // Dispatched directly because the error is wanted, which comes in the result beside the data.
  const { error } = await session.store.dispatch(actions.fetchMyChannelsAndMembers(session.getTeamId()));
  expect(error).toBeDefined();
  expect(getRequest("myChannels")).toBe("failure");
  // Identity, not equality: no part of the channel state may have been written, even with the same
  // values.
  expect(session.entities.channels).toBe(before);
});

test("a search keeps the channels that it finds, unless it is a passing one", async () => {
  const before = session.entities.channels;
  const found = await session.run(actions.searchChannelsTemp(session.getTeamId(), "data"));
  expect(found.map(({ name }) => name)).toEqual(["data-questions"]);
  expect(getRequest("getChannels")).toBe("success");
  // The passing search reports success and returns its finds, but stores none of them.
  expect(session.entities.channels).toBe(before);

  await session.run(actions.searchChannels(session.getTeamId(), "data"));
  expect(session.getChannel("data-questions")).toEqual(found[0]);
});
