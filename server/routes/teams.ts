/*
 * Serves teams, their members and their unread counts, and lets people join. Membership is a table
 * with teams as rows and users as columns, so a user's teams come from inColumn and a team's
 * members from inRow. Joining is the only route here that changes anything: it settles who may do
 * it and leaves the work to joinTeam.
 */
import type { TeamUnreadRecord } from "@/model/types/teams";
import { forbidden, found } from "../api_error";
import { joinTeam } from "../memberships";
import { mayInSystem, mayInTeam } from "../permissions";
import { pictureReply } from "../pictures";
import { Reply, takePage } from "../request";
import { routes } from "../router";
import type { Store } from "../store";

/**
 * Every team of the user starts at zero and so appears in the answer even when nothing is unread.
 * The user's channels then add to the team they belong to.
 */
function countUnread(store: Store, userId: string): TeamUnreadRecord[] {
  const unread = new Map<string, TeamUnreadRecord>();
  for (const teamId of store.teamMembers.inColumn(userId).keys()) {
    unread.set(teamId, { team_id: teamId, msg_count: 0, mention_count: 0 });
  }
  for (const member of store.channelMembers.inColumn(userId).values()) {
    const channel = store.channel(member.channel_id);
    const team = unread.get(channel.team_id);
    // Channels whose team has no entry, such as those outside any team, are passed over, and so
    // are archived ones.
    if (team && channel.delete_at === 0) {
      team.mention_count += member.mention_count;
      // A channel that is marked unread by mentions alone still adds its mentions, but not its
      // messages. Otherwise, with 12 messages in the channel and 9 seen by the member, msg_count
      // grows by 3.
      if (member.notify_props?.mark_unread !== "mention") {
        team.msg_count += channel.total_msg_count - member.msg_count;
      }
    }
  }
  return [...unread.values()];
}

export const teamRoutes = routes({
  "GET /users/:self/teams": ({ server: { store }, userId }) => {
    return [...store.teamMembers.inColumn(userId).keys()]
      .map((id) => store.team(id))
      .filter((team) => team.delete_at === 0);
  },
  "GET /users/:self/teams/members": ({ server: { store }, userId }) => {
    return [...store.teamMembers.inColumn(userId).values()];
  },
  "GET /users/:self/teams/unread": ({ server: { store }, userId }) => {
    return countUnread(store, userId);
  },

  "GET /teams": ({ server: { store }, userId, query }) => {
    const seesPrivate = mayInSystem(store, userId, "list_private_teams");
    // Private teams are listed for their own members too, even without the permission.
    const visible = [...store.teams.values()].filter(
      (team) => seesPrivate || team.allow_open_invite || store.teamMembers.get(team.id, userId),
    );
    return takePage(visible, query);
  },
  "GET /teams/name/:name": ({ server, params }) => found(server.store.findTeamByName(params.name), "team"),
  "GET /teams/:team": ({ server, params }) => server.store.team(params.team),
  "GET /teams/:team/image": ({ server, params }) =>
    pictureReply(found(server.store.pictures.get(params.team), "team icon")),
  "GET /teams/:team/stats": ({ server: { store }, params }) => {
    // Deactivated users count towards the total, but not as active.
    const members = [...store.teamMembers.inRow(params.team).keys()].map((id) => store.user(id));
    return {
      team_id: params.team,
      total_member_count: members.length,
      active_member_count: members.filter((user) => user.delete_at === 0).length,
    };
  },
  "POST /teams/:team/members/ids": ({ server: { store }, params, body }) => {
    // Repeated ids are asked for once, and ids without a membership vanish, because flatMap
    // flattens the empty array.
    return [...new Set(body.texts())].flatMap((id) => store.teamMembers.get(params.team, id) ?? []);
  },
  "POST /teams/:team/members": ({ server, userId, params, body }) => {
    const { store } = server;
    const team = store.team(params.team);
    const newcomerId = body.fields().text("user_id");
    const joining = team.allow_open_invite ? "join_public_teams" : "join_private_teams";
    // Whoever adds themselves needs a permission in the system, and which one depends on whether
    // the team is open. Whoever adds somebody else needs a permission in that team, open or not.
    const isAllowed =
      newcomerId === userId
        ? mayInSystem(store, userId, joining)
        : mayInTeam(store, userId, team.id, "add_user_to_team");
    if (!isAllowed) {
      throw forbidden();
    }
    return new Reply(joinTeam(server, team.id, newcomerId, userId), {}, 201);
  },
});
