import type { TeamUnreadRecord } from "@/state/types/teams";
import { requireSelf } from "../permissions";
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
      if (member.notify_props.mark_unread !== "mention") {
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
  "GET /users/:user/teams/apps": ({ server: { store }, userId, params }) => {
    requireSelf(userId, params.user);
    return [...store.teamMembers.inColumn(userId).keys()].map((id) => ({ team_id: id, contacts: false }));
  },
  "GET /teams/:team": ({ server, params }) => server.store.team(params.team),
  "POST /teams/:team/members/ids": ({ server: { store }, params, body }) => {
    return [...new Set(body.texts())].flatMap((id) => store.teamMembers.get(params.team, id) ?? []);
  },
});
