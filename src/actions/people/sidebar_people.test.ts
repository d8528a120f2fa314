/*
 * Checks how the sidebar finds its people, with one test team signed in once and shared by the
 * tests, so what one test changes is still there for the next. The tests dispatch the sidebar's
 * operations, then read the store through selectors, or count the requests that reached the
 * server. Loads that the operations start without awaiting them are looked for with repeated
 * checks.
 */
import { expect, test, vi } from "vitest";

import { toggleDMChannel, toggleGMChannel } from "@/actions/channels/conversation_visibility";
import { loadOutsidePeople, loadProfilesAndTeamMembersForDMSidebar } from "@/actions/people/sidebar_people";
import { getUserIdFromChannelName } from "@/model/channels/channel_utils";
import type { ChannelType } from "@/model/types/channels";
import { getVisibleGroupIds, getVisibleOutsideIds, getVisibleTeammate } from "@/selectors/preferences";
import { GeneralTypes } from "@/state/action_types/general";
import { startTestTeam } from "@/testing/test_team";

const session = await startTestTeam();

test("closed conversations are shown again when they have news, with their people", async () => {
  const { currentUserId } = session.entities.users;
  const { channels, myMembers } = session.entities.channels;
  // The comparison with > binds tighter than ===, so this reads as (total > own count) ===
  // isUnread. A channel without a membership counts as nothing read, so a single message makes it
  // unread.
  const find = (wanted: ChannelType, isUnread: boolean) =>
    Object.values(channels).find(
      ({ id, type, total_msg_count }) =>
        type === wanted && total_msg_count > (myMembers[id]?.msg_count ?? 0) === isUnread,
    ) ?? expect.fail(`The demo lacks a conversation of type ${wanted}.`);
  const [read, direct, group] = [find("D", false), find("D", true), find("G", true)];
  const [readId, otherId] = [read, direct].map(({ name }) => getUserIdFromChannelName(currentUserId, name));
  // The conversation without news is closed as well, to prove that news alone brings one back.
  await session.run(toggleDMChannel(`${readId}`, "false", read.id));
  await session.run(toggleDMChannel(`${otherId}`, "false", direct.id));
  await session.run(toggleGMChannel(group.id, "false"));

  await session.store.dispatch(loadProfilesAndTeamMembersForDMSidebar(session.getTeamId()));
  const state = session.store.getState();
  expect(getVisibleTeammate(state)).toContain(otherId);
  expect(getVisibleTeammate(state)).not.toContain(readId);
  expect(getVisibleGroupIds(state)).toEqual([group.id]);
  // Members and profiles are fetched by loads that the operation doesn't wait for, so they may
  // arrive after its promise has resolved. The preferences above are checked at once.
  await vi.waitFor(() => {
    const { teams, users } = session.entities;
    expect(Object.keys(teams.membersInTeam[session.getTeamId()] ?? {})).toContain(otherId);
    expect(users.profilesInChannel[direct.id]).toContain(otherId);
    expect(users.profilesInChannel[group.id]?.size).toBeGreaterThan(2);
  });
});

test("only outside people have rules to be asked for", async () => {
  session.store.dispatch(loadOutsidePeople(Object.keys(session.entities.channels.channels)));
  const outsideIds = getVisibleOutsideIds(session.store.getState());
  expect(outsideIds.length).toBeGreaterThan(0);
  await vi.waitFor(() =>
    expect(Object.keys(session.entities.chataccessrules).sort()).toEqual(outsideIds.sort()),
  );
});

test("the rules of the same people are asked for again only after a failure or another connection", async () => {
  const asked = async () => (await session.server.requests({ path: "/users/me/rules/ids" })).length;
  const load = (ids = Object.keys(session.entities.channels.channels)) =>
    session.store.dispatch(loadOutsidePeople(ids));
  const connect = (timestamp: number) =>
    session.store.dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp });
  await load([]);
  expect(await asked()).toBe(0);

  // Rules are remembered only under a live connection, so one is needed before repeated loads can
  // be skipped. The first load fails, the second asks again and the third finds its question
  // answered, which makes two requests.
  connect(1);
  await session.server.failNext({ path: "/users/me/rules/ids" });
  await load();
  await load();
  await load();
  expect(await asked()).toBe(2);

  session.store.dispatch({ type: GeneralTypes.WEBSOCKET_CLOSED, timestamp: 2 });
  connect(3);
  // Both loads start before either is answered. The first notes its question before it waits, so
  // the second returns without asking, and the new connection costs one request, not two.
  await Promise.all([load(), load()]);
  expect(await asked()).toBe(3);
});
