import { beforeEach } from "vitest";

import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import { watchMessages } from "@/actions/live/watched_messages";
import { handleTeamChange } from "@/actions/teams/team_view";
import { Vadivi4 } from "@/client/vadivi4";
import type { ChannelRecord } from "@/model/types/channels";
import { getChannelsNameMapInTeam } from "@/selectors/channels";
import { getTeamByName } from "@/selectors/teams";
import { startTestSession } from "@/testing/test_session";
import { DEMO_PASSWORD } from "../../server/seed/demo";
import { TestClient } from "../../server/test_client";

/** For tests: a session in which, before each test, the demo user signs in and opens a team. */
export async function startTestTeam(teamName = "tidewatch") {
  const session = await startTestSession();
  const getTeamId = () => {
    const team = getTeamByName(session.store.getState(), teamName);
    if (!team) {
      throw new Error(`The user has no team "${teamName}".`);
    }
    return team.id;
  };

  // Nobody scrolls, so the list of messages is at its end.
  watchMessages((id) => id === session.entities.channels.currentChannelId);

  beforeEach(async () => {
    await session.signIn();
    session.store.dispatch(handleTeamChange(getTeamId()));
    await session.run(fetchMyChannelsAndMembers(getTeamId()));
  });

  return Object.assign(session, {
    getTeamId,

    getChannel(name: string): ChannelRecord {
      const channel = getChannelsNameMapInTeam(session.store.getState(), getTeamId())[name];
      if (!channel) {
        throw new Error(`The channel "${name}" is not held.`);
      }
      return channel;
    },

    /** Somebody else at the same server, by default its administrator. */
    meet: (username = "tomasokafor") => TestClient.signIn(Vadivi4.getUrl(), username, DEMO_PASSWORD),
  });
}
