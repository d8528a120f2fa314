import type { UserRecord } from "@/state/types/users";
import { readPage } from "../request";
import { routes } from "../router";
import type { Store } from "../store";

/** What others may see of a person. */
export function profile({ notify_props: _, ...user }: UserRecord): UserRecord {
  return user;
}

export function profiles(store: Store, userIds: Iterable<string>): UserRecord[] {
  return [...new Set(userIds)].flatMap((id) => {
    const user = store.users.get(id);
    return user ? [profile(user)] : [];
  });
}

function byUsername(a: UserRecord, b: UserRecord): number {
  return a.username < b.username ? -1 : 1;
}

/** Each filter narrows the list of people: those in a team, in it but not in a channel, and so on. */
function listPeople(store: Store, query: URLSearchParams): UserRecord[] {
  const inside = (key: string, members: (id: string) => ReadonlyMap<string, unknown>) => {
    const id = query.get(key);
    return id ? members(id) : undefined;
  };
  const inChannel = inside("in_channel", (id) => store.channelMembers.inRow(id));
  const inTeam = inside("in_team", (id) => store.teamMembers.inRow(id));
  const notInChannel = inside("not_in_channel", (id) => store.channelMembers.inRow(id));
  const notInTeam = inside("not_in_team", (id) => store.teamMembers.inRow(id));
  const withoutTeam = query.get("without_team");
  return [...store.users.values()].filter(({ id }) => {
    return (
      (inChannel?.has(id) ?? true) &&
      (inTeam?.has(id) ?? true) &&
      !notInChannel?.has(id) &&
      !notInTeam?.has(id) &&
      !(withoutTeam && store.teamMembers.inColumn(id).size > 0)
    );
  });
}

export const userRoutes = routes({
  "GET /users/me": ({ server, userId }) => server.store.user(userId),
  "GET /users/:user": ({ server, userId, params }) => {
    const user = server.store.user(params.user);
    return user.id === userId ? user : profile(user);
  },
  "GET /users": ({ server, query }) => {
    const { start, end } = readPage(query);
    return listPeople(server.store, query).sort(byUsername).slice(start, end).map(profile);
  },
  "POST /users/ids": ({ server, body, query }) => {
    const since = Number(query.get("since") ?? 0);
    return profiles(server.store, body.texts()).filter((user) => user.update_at > since);
  },
  "POST /users/usernames": ({ server, body }) => {
    const found = body.texts().flatMap((name) => server.store.findUserByName(name) ?? []);
    return profiles(
      server.store,
      found.map((user) => user.id),
    );
  },
  "POST /users/status/ids": ({ server, body }) => {
    return [...new Set(body.texts())].map((id) => {
      return { user_id: id, status: server.store.statuses.get(id)?.status ?? "offline" };
    });
  },
});
