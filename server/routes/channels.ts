/*
 * Answers the requests about channels: listing, searching, creating, changing, archiving, joining,
 * leaving and marking as read. Handlers first settle whether the user may see or manage the
 * channel, then change the store and publish events, and leave memberships and posts to their own
 * modules. Conversations run through the same routes but have "" as their team, which is how
 * several checks here tell them apart. Saved channels are replaced by changed copies, so a record
 * fetched before a post was published may be out of date afterwards.
 */
import type { ChannelRecord } from "@/model/types/channels";
import { partnerId } from "../access_rules";
import { badRequest, forbidden, notFound } from "../api_error";
import type { ChatServer } from "../chat_server";
import { joinChannel, LANDING_CHANNEL, leaveChannel, openConversation, setNotifyProps } from "../memberships";
import { isTeamMember, mayInTeam, readableChannel, requireInChannel, requireOpen } from "../permissions";
import { publishPost, readChannel } from "../posting";
import { addChannel, addChannelMember } from "../records";
import { type Fields, OK, Reply, takePage } from "../request";
import { routes } from "../router";
import type { Store } from "../store";

const CHANNEL_NAME = /^[a-z0-9][a-z0-9_-]*$/;
const MAX_SUGGESTIONS = 100;

/** Conversations outside any team come with every team's channels: clients have no other source of them. */
function myChannels({ store, config }: ChatServer, userId: string, teamId: string): ChannelRecord[] {
  const showArchived = config.ExperimentalViewArchivedChannels === "true";
  // Members are kept by channel and user, so the user's column yields the ids of their channels.
  return [...store.channelMembers.inColumn(userId).keys()]
    .map((id) => store.channel(id))
    .filter((channel) => channel.team_id === teamId || channel.team_id === "")
    .filter((channel) => channel.delete_at === 0 || showArchived);
}

/**
 * Throws for people outside the team, which also holds for `suggestChannels`, as it calls this for
 * its second half.
 */
function publicChannels(server: ChatServer, userId: string, teamId: string): ChannelRecord[] {
  if (!isTeamMember(server.store, userId, teamId)) {
    throw forbidden("You are not a member of this team.");
  }
  return [...server.store.channels.values()]
    .filter(({ team_id, type, delete_at }) => team_id === teamId && type === "O" && delete_at === 0)
    .sort((a, b) => a.display_name.localeCompare(b.display_name));
}

function containsTerm({ name, display_name }: ChannelRecord, term: string): boolean {
  // The line break keeps a term from matching across the end of one name and the start of the
  // other. Case and outer spaces don't count, and an empty term matches every channel.
  return `${name}\n${display_name}`.toLowerCase().includes(term.trim().toLowerCase());
}

/** Direct conversations are stored without a name; a list of search results needs one. */
function withPartnerName(store: Store, userId: string, channel: ChannelRecord): ChannelRecord {
  if (channel.type !== "D") {
    return channel;
  }
  return { ...channel, display_name: store.user(partnerId(channel, userId)).username };
}

/** The user's channels and conversations first, then the team's other public channels. */
function suggestChannels(server: ChatServer, userId: string, teamId: string, term: string): ChannelRecord[] {
  const mine = myChannels(server, userId, teamId).filter(({ type }) => type !== "E");
  // The Set compares by identity, so it drops a repeated channel when both lists hold the same
  // object. Partner names are filled in before filtering; otherwise a direct conversation couldn't
  // be found by the other person's username. The cut comes last, so it counts matches, and the
  // user's own stay in front.
  return [...new Set([...mine, ...publicChannels(server, userId, teamId)])]
    .map((channel) => withPartnerName(server.store, userId, channel))
    .filter((channel) => containsTerm(channel, term))
    .slice(0, MAX_SUGGESTIONS);
}

function findByName(
  { store }: ChatServer,
  userId: string,
  teamId: string,
  name: string,
  query: URLSearchParams,
) {
  // The team's channel wins over a conversation of the same name.
  const channel = store.findChannelByName(teamId, name) ?? store.findChannelByName("", name);
  // An archived channel is reported as not found unless the query asks for such channels.
  if (!channel || (channel.delete_at > 0 && query.get("include_deleted") !== "true")) {
    throw notFound("channel");
  }
  // Finding the name grants nothing yet; this call decides whether the user may read the channel.
  return readableChannel(store, userId, channel.id);
}

/** "manage_public_channel_members" for a public channel, "manage_private_channel_members" for a private one. */
function requireToManage(store: Store, userId: string, channelId: string, what: string): ChannelRecord {
  // Conversations pass with the right to read alone, so callers that must keep them out need a
  // check of their own.
  const channel = readableChannel(store, userId, channelId);
  if (channel.type === "O" || channel.type === "P") {
    const kind = channel.type === "O" ? "public" : "private";
    // For a private channel "manage_*_properties" becomes "manage_private_channel_properties"; for
    // a public one "delete_*" becomes "delete_public_channel".
    requireInChannel(store, userId, channelId, what.replace("*", `${kind}_channel`));
  }
  return channel;
}

/**
 * The order of the rows is the order in which lengths are checked and notices posted. `as const`
 * keeps the field names literal, which the type below is drawn from.
 */
const TEXTS = [
  { field: "display_name", type: "system_displayname_change", label: "display name", longest: 64 },
  { field: "header", type: "system_header_change", label: "header", longest: 1024 },
  { field: "purpose", type: "system_purpose_change", label: "purpose", longest: 250 },
] as const;

type ChannelTexts = Pick<ChannelRecord, (typeof TEXTS)[number]["field"]>;

function readTexts(fields: Fields, before = { display_name: "", header: "", purpose: "" }): ChannelTexts {
  // Copies all that `before` holds, which is a whole channel when `patchChannel` calls.
  const texts = { ...before };
  for (const { field, label, longest } of TEXTS) {
    // A field that is absent keeps its old text, while "" clears it.
    texts[field] = fields.optionalText(field, before[field]);
    if (texts[field].length > longest) {
      throw badRequest(`The ${label} has room for ${longest} characters.`);
    }
  }
  return texts;
}

function patchChannel(
  server: ChatServer,
  userId: string,
  channel: ChannelRecord,
  fields: Fields,
): ChannelRecord {
  const { store, events } = server;
  const { username } = store.user(userId);
  const texts = readTexts(fields, channel);
  // A conversation is called by its people.
  const displayName = channel.team_id ? texts.display_name : channel.display_name;
  // `texts` carries the channel's other fields along, the old `update_at` among them, so the two
  // values set here have to come after it.
  const patched = { ...channel, ...texts, display_name: displayName, update_at: Date.now() };
  events.channelUpdated(store.saveChannel(patched));
  // Compares with the record from before the change: a new header alone gives one notice, and
  // sending the old texts again gives none, though the update itself is still saved and announced.
  for (const { field, type, label } of TEXTS.filter((each) => patched[each.field] !== channel[each.field])) {
    const [before, after] = [channel[field], patched[field]];
    publishPost(server, {
      channelId: channel.id,
      userId,
      type,
      message: before
        ? `${username} updated the channel ${label} from: ${before} to: ${after}`
        : `${username} updated the channel ${label} to: ${after}`,
      props: { username, [`old_${field}`]: before, [`new_${field}`]: after },
    });
  }
  // Read again because posting the notices may have changed the stored channel since `patched` was
  // made.
  return store.channel(channel.id);
}

/**
 * Checks before it writes, so a refused request leaves nothing behind. The type is checked before
 * the right, since it decides which right is asked for.
 */
function createChannel({ store, events }: ChatServer, userId: string, fields: Fields): ChannelRecord {
  const teamId = fields.text("team_id");
  const type = fields.text("type");
  const name = fields.text("name");
  if (type !== "O" && type !== "P") {
    throw badRequest(`A channel of the type "${type}" can't be created.`);
  }
  if (!mayInTeam(store, userId, teamId, type === "O" ? "create_public_channel" : "create_private_channel")) {
    throw forbidden();
  }
  if (!CHANNEL_NAME.test(name)) {
    throw badRequest("A channel's name consists of small letters, digits, hyphens and underscores.");
  }
  if (store.findChannelByName(teamId, name)) {
    const message = "A channel with that name already exists on the same team.";
    throw badRequest(message, "store.sql_channel.save_channel.exists.app_error");
  }
  // Called for its error alone: `readTexts` would accept a missing display name as "".
  fields.text("display_name");
  const texts = readTexts(fields);
  const createAt = Date.now();
  const channel = addChannel(store, {
    teamId,
    type,
    name,
    displayName: texts.display_name,
    purpose: texts.purpose,
    header: texts.header,
    creatorId: userId,
    createAt,
  });
  // The creator joins as admin before the event goes out, so whoever reacts to it finds a channel
  // with a member.
  addChannelMember(store, channel.id, userId, createAt, true);
  events.channelCreated(channel);
  return channel;
}

/**
 * Names outside this list are dropped without an error.
 */
const NOTIFY_PROPS = ["desktop", "push", "mark_unread", "ignore_channel_mentions"];

export const channelRoutes = routes({
  "GET /users/me/teams/:team/channels": ({ server, userId, params }) => {
    return myChannels(server, userId, params.team);
  },
  "GET /users/me/teams/:team/channels/members": ({ server, userId, params }) => {
    const { channelMembers } = server.store;
    // Built from the same list as the route above, so channels and memberships match in number and
    // order.
    return myChannels(server, userId, params.team).map(({ id }) => channelMembers.get(id, userId));
  },

  "GET /teams/:team/channels": ({ server, userId, params, query }) =>
    takePage(publicChannels(server, userId, params.team), query),
  "POST /teams/:team/channels/search": ({ server, userId, params, body }) => {
    const term = body.fields().optionalText("term");
    return publicChannels(server, userId, params.team).filter((channel) => containsTerm(channel, term));
  },
  "GET /teams/:team/channels/search_autocomplete": ({ server, userId, params, query }) => {
    return suggestChannels(server, userId, params.team, query.get("name") ?? "");
  },
  "GET /teams/:team/channels/name/:name": ({ server, userId, params, query }) => {
    return findByName(server, userId, params.team, params.name, query);
  },
  "GET /teams/name/:team/channels/name/:name": ({ server, userId, params, query }) => {
    // An unknown team becomes "", so that the search covers just what lies outside the teams.
    return findByName(server, userId, server.store.findTeamByName(params.team)?.id ?? "", params.name, query);
  },

  "POST /channels": ({ server, userId, body }) =>
    new Reply(createChannel(server, userId, body.fields()), {}, 201),
  "POST /channels/direct": ({ server, userId, body }) => openFor(server, "D", userId, body.texts()),
  "POST /channels/external": ({ server, userId, body }) => openFor(server, "E", userId, body.texts()),
  "POST /channels/group": ({ server, userId, body }) => openFor(server, "G", userId, body.texts()),

  "GET /channels/:channel": ({ server, userId, params }) =>
    readableChannel(server.store, userId, params.channel),
  "GET /channels/:channel/stats": ({ server: { store }, userId, params }) => {
    const { id } = readableChannel(store, userId, params.channel);
    return { channel_id: id, member_count: store.channelMembers.inRow(id).size };
  },
  "PUT /channels/:channel/patch": ({ server, userId, params, body }) => {
    const archivedId = "store.sql_channel.update.archived_channel.app_error";
    // Comes before the question of rights, so an archived channel gives this error even to someone
    // who couldn't manage it.
    requireOpen(server.store.channel(params.channel), archivedId);
    const channel = requireToManage(server.store, userId, params.channel, "manage_*_properties");
    return patchChannel(server, userId, channel, body.fields());
  },
  "DELETE /channels/:channel": ({ server, userId, params }) => {
    const { store, events } = server;
    requireOpen(store.channel(params.channel), "api.channel.delete_channel.deleted.app_error");
    const channel = requireToManage(store, userId, params.channel, "delete_*");
    // Conversations get past `requireToManage` without a managing right, so this is what stops
    // them from being archived.
    if (channel.name === LANDING_CHANNEL || channel.team_id === "") {
      throw badRequest("This channel can't be archived.");
    }
    const { username } = store.user(userId);
    const message = `${username} has archived the channel.`;
    // The notice is posted while the channel is still open.
    publishPost(server, {
      channelId: channel.id,
      userId,
      type: "system_channel_deleted",
      message,
      props: { username },
    });
    const deleteAt = Date.now();
    // Starts from the stored channel rather than the earlier `channel`, which would undo what
    // posting the notice changed in it.
    const archived = { ...store.channel(channel.id), delete_at: deleteAt, update_at: deleteAt };
    events.channelDeleted(store.saveChannel(archived));
    return OK;
  },

  "GET /channels/:channel/members": ({ server: { store }, userId, params, query }) => {
    readableChannel(store, userId, params.channel);
    return takePage([...store.channelMembers.inRow(params.channel).values()], query);
  },
  "GET /channels/:channel/members/:user": ({ server: { store }, userId, params }) => {
    readableChannel(store, userId, params.channel);
    return store.channelMember(params.channel, params.user);
  },
  "PUT /channels/:channel/members/:self/notify_props": ({ server, userId, params, body }) => {
    const fields = body.fields();
    // A null counts as not sent, but an empty text is refused by `text`.
    const chosen = NOTIFY_PROPS.filter((name) => fields.has(name)).map((name) => [name, fields.text(name)]);
    setNotifyProps(server, params.channel, userId, Object.fromEntries(chosen));
    return OK;
  },
  "POST /channels/:channel/members": ({ server, userId, params, body }) => {
    const newcomerId = body.fields().text("user_id");
    // Joining by oneself takes no managing right; the checks below still ask for a readable, open
    // channel and membership in its team.
    if (newcomerId !== userId) {
      requireToManage(server.store, userId, params.channel, "manage_*_members");
    }
    const channel = readableChannel(server.store, userId, params.channel);
    requireOpen(channel);
    if (channel.team_id === "" || !isTeamMember(server.store, newcomerId, channel.team_id)) {
      throw badRequest("Only members of the team can join this channel.");
    }
    return new Reply(joinChannel(server, channel.id, newcomerId, userId), {}, 201);
  },
  "DELETE /channels/:channel/members/:user": ({ server, userId, params }) => {
    const channel = readableChannel(server.store, userId, params.channel);
    // Holds for removing others as well, as it comes before the two cases part.
    if (channel.name === LANDING_CHANNEL || channel.team_id === "") {
      throw badRequest("Nobody can leave this channel.");
    }
    if (params.user !== userId) {
      requireToManage(server.store, userId, channel.id, "manage_*_members");
    }
    leaveChannel(server, channel.id, params.user, userId);
    return OK;
  },

  "POST /channels/members/me/view": ({ server: { store, events }, userId, body }) => {
    const fields = body.fields();
    // Leaving one channel for another marks both as read. An absent id becomes "", and an id
    // without a membership of this user is skipped silently.
    const channelIds = [fields.optionalText("channel_id"), fields.optionalText("prev_channel_id")];
    for (const channelId of channelIds) {
      if (store.channelMembers.get(channelId, userId)) {
        readChannel(store, channelId, userId, Date.now());
        events.channelViewed(channelId, userId);
      }
    }
    return OK;
  },
});

function openFor(server: ChatServer, type: "D" | "E" | "G", userId: string, others: string[]): Reply {
  // The opener comes first and once, however often the list names them: "b", "me", "b" from "me"
  // gives "me", "b". The first place matters to `addConversation`, which takes the creator from
  // there.
  const userIds = [userId, ...new Set(others.filter((id) => id !== userId))];
  // Counts include the opener: groups have 3 to 8 people, other conversations at most 2. One is
  // enough for those, which allows a conversation with oneself.
  const isPossible = type === "G" ? userIds.length >= 3 && userIds.length <= 8 : userIds.length <= 2;
  if (!isPossible) {
    throw badRequest("This number of people can't have such a conversation.");
  }
  const { outsiders } = server.store;
  // True when somebody stands on the other side than the opener, whichever side that is. Two
  // outsiders among themselves therefore don't reach out.
  const reachesOut = userIds.some((id) => outsiders.has(server.store.user(id).id) !== outsiders.has(userId));
  // Both directions are refused: a "D" or "G" that mixes the sides, and an "E" that doesn't, such
  // as one with oneself.
  if (reachesOut !== (type === "E")) {
    throw badRequest("People from outside have conversations of their own.");
  }
  return new Reply(openConversation(server, type, userIds), {}, 201);
}
