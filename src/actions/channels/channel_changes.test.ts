/*
 * Runs changes to channels against a test team and looks at the store afterwards. The first test
 * archives a channel and checks which one is current then; the second has the server fail one
 * patch and checks that the channel keeps its header until a later patch succeeds. Both use the
 * same session, so what one test changes is still there for the next.
 */
import { expect, test } from "vitest";

import * as actions from "@/actions/channels/channel_changes";
import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import { handleTeamChange } from "@/actions/teams/team_view";
import { getChannelsNameMapInTeam } from "@/selectors/channels";
import { getCurrentChannelId } from "@/selectors/common";
import { getTeamByName } from "@/selectors/teams";
import { GeneralTypes } from "@/state/action_types/general";
import { startTestTeam } from "@/testing/test_team";

const session = await startTestTeam();

// Only the first row loses its current channel: it is the archived one, and archived ones are
// hidden. In the second it stays visible, and in the third another channel is archived.
test.each([
  { current: "provisions", showsArchived: "false", next: "general" },
  { current: "provisions", showsArchived: "true", next: "provisions" },
  { current: "restoration", showsArchived: "false", next: "restoration" },
])(
  "from $current, when provisions is archived, the way leads to $next (archived ones shown: $showsArchived)",
  async ({ current, showsArchived, next }) => {
    // The first team, too, has a channel called "general".
    const teamId = getTeamByName(session.store.getState(), "boathouse")?.id ?? "";
    // The landing channel is looked up in the current team, so the team has to be chosen before
    // anything is archived.
    session.store.dispatch(handleTeamChange(teamId));
    await session.run(fetchMyChannelsAndMembers(teamId));
    const getId = (name: string) =>
      getChannelsNameMapInTeam(session.store.getState(), teamId)[name]?.id ?? expect.fail(name);

    const data = { ExperimentalViewArchivedChannels: showsArchived };
    // `deleteChannel` reads this setting when it builds its records, so it must be in the store by
    // then.
    session.store.dispatch({ type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data });
    session.store.dispatch(actions.selectChannel(getId(current)));
    await session.run(actions.deleteChannel(getId("provisions")));
    expect(getCurrentChannelId(session.store.getState())).toBe(getId(next));
  },
);

test("a refused change leaves the channel as it is", async () => {
  const { id, header } = session.getChannel("general");
  await session.server.failNext({ path: "/channels/*/patch" });
  // Dispatched directly, since the test needs the result with its error.
  expect((await session.store.dispatch(actions.patchChannel(id, { header: "New" }))).error).toBeDefined();
  expect(session.getChannel("general").header).toBe(header);
  expect(session.store.getState().requests.channels.updateChannel.status).toBe("failure");
  // The same patch now goes through, as `failNext` was used up by the first request.
  await session.run(actions.patchChannel(id, { header: "New" }));
  expect(session.getChannel("general").header).toBe("New");
});
