import type { TeamUnreadRecord } from "@/model/types/teams";
import { forbidden, notFound } from "../api_error";
import { joinTeam } from "../memberships";
import { mayInSystem, mayInTeam, requireSelf } from "../permissions";
import { pictureReply } from "../pictures";
import { Reply, readPage } from "../request";
import { routes } from "../router";
import type { Store } from "../store";

function countUnread(store: Store, userId: string): TeamUnreadRecord[] {
  const unread = new Map<string, TeamUnreadRecord>();
  for (const teamId of store.teamMembers.inColumn(userId).keys()) {
    unread.set(teamId, { team_id: teamId, msg_count: 0, mention_count: 0 });
  }
  for (const member of store.channelMembers.inColumn(userId).values()) {
    const channel = store.channel(member.channel_id);
    const team = unread.get(channel.team_id);
    if (team && channel.delete_at === 0) {
      team.mention_count += member.mention_count;
      if (member.notify_props?.mark_unread !== "mention") {
        team.msg_count += channel.total_msg_count - member.msg_count;
      }
    }
  }
  return [...unread.values()];
}

export const teamRoutes = routes({
  "GET /users/:user/teams": ({ server: { store }, userId, params }) => {
    requireSelf(userId, params.user);
    return [...store.teamMembers.inColumn(userId).keys()]
      .map((id) => store.team(id))
      .filter((team) => team.delete_at === 0);
  },
  "GET /users/:user/teams/members": ({ server: { store }, userId, params }) => {
    requireSelf(userId, params.user);
    return [...store.teamMembers.inColumn(userId).values()];
  },
  "GET /users/:user/teams/unread": ({ server: { store }, userId, params }) => {
    requireSelf(userId, params.user);
    return countUnread(store, userId);
  },

  "GET /teams": ({ server: { store }, userId, query }) => {
    const { start, end } = readPage(query);
    const seesPrivate = mayInSystem(store, userId, "list_private_teams");
    return [...store.teams.values()]
      .filter((team) => seesPrivate || team.allow_open_invite || store.teamMembers.get(team.id, userId))
      .slice(start, end);
  },
  "GET /teams/name/:name": ({ server, params }) => {
    const team = server.store.findTeamByName(params.name);
    if (!team) {
      throw notFound("team");
    }
    return team;
  },
  "GET /teams/:team": ({ server, params }) => server.store.team(params.team),
  "GET /teams/:team/image": ({ server, params }) => {
    const picture = server.store.pictures.get(params.team);
    if (!picture) {
      throw notFound("team icon");
    }
    return pictureReply(picture);
  },
  "GET /teams/:team/stats": ({ server: { store }, params }) => {
    const members = [...store.teamMembers.inRow(params.team).keys()].map((id) => store.user(id));
    return {
      team_id: params.team,
      total_member_count: members.length,
      active_member_count: members.filter((user) => user.delete_at === 0).length,
    };
  },
  "POST /teams/:team/members/ids": ({ server: { store }, params, body }) => {
    return [...new Set(body.texts())].flatMap((id) => store.teamMembers.get(params.team, id) ?? []);
  },
  "POST /teams/:team/members": ({ server, userId, params, body }) => {
    const { store } = server;
    const team = store.team(params.team);
    const newcomerId = body.fields().text("user_id");
    const joining = team.allow_open_invite ? "join_public_teams" : "join_private_teams";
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
