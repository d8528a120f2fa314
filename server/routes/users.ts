/*
 * Finds people and lets users change their own profile, status and picture. The list, the search
 * and the autocompletion share findPeople, which applies the filters and sorts by username; each
 * then cuts the result to size. Other people's records go out through profile, while GET /users/me
 * and a request for one's own id answer with the full record. Changes to a user are left to
 * patchProfile, updateUser and setStatus.
 */
import type { UserRecord } from "@/model/types/users";
import { patchProfile, stopAutoResponder, updateUser } from "../accounts";
import { badRequest } from "../api_error";
import { profile, readableChannel } from "../permissions";
import { pictureReply, readPicture } from "../pictures";
import { setStatus } from "../presence";
import { OK, takePage } from "../request";
import { routes } from "../router";
import { pictureOfSomebody } from "../seed/seed_files";
import type { Store } from "../store";

const STATUSES = ["online", "away", "dnd", "offline"] as const;

/**
 * Compares by character code and not by locale, so the order is the same on every machine.
 */
function byUsername(a: UserRecord, b: UserRecord): number {
  return a.username < b.username ? -1 : 1;
}

/**
 * Null, undefined and an empty string all mean that a filter is not given, which lets query
 * parameters and optional body fields be passed in directly.
 */
interface PeopleFilter {
  inTeam?: string | null;
  notInTeam?: string | null;
  inChannel?: string | null;
  notInChannel?: string | null;
  withoutTeam?: boolean;
}

/**
 * Each given filter narrows the list: those in a team, in it but not in a channel, and so on. People from outside are
 * found only in the channels that they are in.
 */
function findPeople(store: Store, userId: string, filter: PeopleFilter): UserRecord[] {
  // Both channels are checked before any list of members is read. The result is dropped: the call
  // matters only because it can refuse the request.
  for (const channelId of [filter.inChannel, filter.notInChannel]) {
    if (channelId) {
      readableChannel(store, userId, channelId);
    }
  }
  // Undefined stands for no filter, and the "?? true" below then lets everybody pass. With a
  // filter, only ids in the row pass.
  const inTeam = filter.inTeam ? store.teamMembers.inRow(filter.inTeam) : undefined;
  const inChannel = filter.inChannel ? store.channelMembers.inRow(filter.inChannel) : undefined;
  const notInTeam = store.teamMembers.inRow(filter.notInTeam ?? "");
  const notInChannel = store.channelMembers.inRow(filter.notInChannel ?? "");
  // Unless a channel is given, people see only their own side: outsiders find outsiders, and
  // members find members. Inside a channel both sides show up.
  const isOutside = store.outsiders.has(userId);
  return [...store.users.values()]
    .filter(({ id }) => inChannel || store.outsiders.has(id) === isOutside)
    .filter(({ id }) => (inTeam?.has(id) ?? true) && (inChannel?.has(id) ?? true))
    .filter(({ id }) => !notInTeam.has(id) && !notInChannel.has(id))
    .filter(({ id }) => !filter.withoutTeam || store.teamMembers.inColumn(id).size === 0)
    .sort(byUsername);
}

function matchesTerm(user: UserRecord, term: string): boolean {
  const { username, first_name, last_name, nickname, email } = user;
  // The line breaks keep a term from matching across two fields, while the space lets "ann lee"
  // match a first and last name together.
  const texts = [username, `${first_name} ${last_name}`, nickname, email].join("\n").toLowerCase();
  return texts.includes(term.trim().toLowerCase().replace(/^@/, ""));
}

export const userRoutes = routes({
  "GET /users/me": ({ server, userId }) => server.store.user(userId),
  "GET /users/:user": ({ server, userId, params }) => {
    const user = server.store.user(params.user);
    return user.id === userId ? user : profile(user);
  },
  "GET /users": ({ server, userId, query }) => {
    const people = findPeople(server.store, userId, {
      inTeam: query.get("in_team"),
      notInTeam: query.get("not_in_team"),
      inChannel: query.get("in_channel"),
      notInChannel: query.get("not_in_channel"),
      withoutTeam: query.has("without_team"),
    });
    return takePage(people, query).map(profile);
  },
  "GET /users/autocomplete": ({ server, userId, query }) => {
    // The team is spread in last, so it limits both halves of the answer. The limit holds for each
    // half separately, and a limit that is missing, 0 or not a number becomes 25.
    const find = (filter: PeopleFilter) =>
      findPeople(server.store, userId, { ...filter, inTeam: query.get("in_team") })
        .filter((user) => user.delete_at === 0 && matchesTerm(user, query.get("name") ?? ""))
        .slice(0, Number(query.get("limit")) || 25)
        .map(profile);
    const channelId = query.get("in_channel");
    // With a channel, the team's other people are listed apart, so that a client can tell who
    // would not see the message.
    return channelId
      ? { users: find({ inChannel: channelId }), out_of_channel: find({ notInChannel: channelId }) }
      : { users: find({}) };
  },
  "POST /users/search": ({ server, userId, body }) => {
    const fields = body.fields();
    // Deactivated people stay in this result, unlike in the autocompletion. The cut comes after
    // sorting and matching, so it keeps the first 100 matches by username.
    return findPeople(server.store, userId, {
      inTeam: fields.optionalText("team_id"),
      notInTeam: fields.optionalText("not_in_team_id"),
      inChannel: fields.optionalText("in_channel_id"),
      notInChannel: fields.optionalText("not_in_channel_id"),
    })
      .filter((user) => matchesTerm(user, fields.optionalText("term")))
      .slice(0, 100)
      .map(profile);
  },
  "POST /users/ids": ({ server, body, query }) => {
    // Without since, this is 0. The comparison below is strict: a user last updated exactly at
    // since is left out.
    const since = Number(query.get("since") ?? 0);
    return [...new Set(body.texts())]
      .flatMap((id) => server.store.users.get(id) ?? [])
      .filter((user) => user.update_at > since)
      .map(profile);
  },
  "POST /users/usernames": ({ server, body }) => {
    const found = body.texts().flatMap((name) => server.store.findUserByName(name) ?? []);
    // Duplicates are removed after the lookup, so two spellings that lead to the same record give
    // one profile.
    return [...new Set(found)].map(profile);
  },

  "POST /users/status/ids": ({ server, body }) => {
    return [...new Set(body.texts())].map((id) => {
      // Somebody without a stored status, even an unknown id, is reported as offline, so the
      // answer has one entry for each distinct id.
      return { user_id: id, status: server.store.statuses.get(id)?.status ?? "offline" };
    });
  },
  "PUT /users/:self/status": ({ server, userId, body }) => {
    const wanted = body.fields().text("status");
    // Using find narrows the string to one of the four literals. Other statuses, such as "ooo",
    // cannot be set here.
    const status = STATUSES.find((each) => each === wanted);
    if (!status) {
      throw badRequest(`There is no status "${wanted}".`);
    }
    // The auto-responder is stopped first, so that the status chosen here is the last one written.
    stopAutoResponder(server, userId);
    setStatus(server, userId, status, true);
    return { user_id: userId, status, manual: true };
  },

  "PUT /users/:self/patch": ({ server, userId, body }) => {
    return patchProfile(server, userId, body.fields());
  },
  "GET /users/:user/image": ({ server: { store }, params }) => {
    // Whoever has no stored picture gets one derived from the id, so this route does not depend on
    // an upload.
    return pictureReply(store.pictures.get(params.user) ?? pictureOfSomebody(params.user));
  },
  "POST /users/:self/image": ({ server, userId, body }) => {
    // The picture is stored before its time is updated, so whoever reacts to the new time already
    // finds the new picture.
    server.store.pictures.set(userId, readPicture(body.form(), "image"));
    updateUser(server, userId, { last_picture_update: Date.now() });
    return OK;
  },
  "DELETE /users/:self/image": ({ server, userId }) => {
    server.store.pictures.delete(userId);
    // Whoever has no picture of their own has no time of its last change.
    updateUser(server, userId, { last_picture_update: 0 });
    return OK;
  },
});
