/*
 * Fills a store with a small server: people, a bot, emoji, teams with their rooms, and direct,
 * group and outside conversations. The order matters, as later steps look people up by name in the
 * shared `demo`, and a room needs its team and members before a text is written into it. Ids come
 * from a seeded source while this runs, so adding or moving a step can shift the ids of what
 * follows. Times hang on one `now`, with people and places dated 22 days earlier.
 */
import type { UserRecord } from "@/model/types/users";
import { createRule, isClosed } from "../access_rules";
import { hashPassword } from "../passwords";
import { createIdSource, createRandom, randomId } from "../random";
import {
  addChannel,
  addChannelMember,
  addConversation,
  addEmoji,
  addPerson,
  addTeam,
  addTeamMember,
  setPreference,
} from "../records";
import type { Store } from "../store";
import { addArticles } from "./articles";
import {
  CONVERSATIONS,
  type Demo,
  OUTSIDERS,
  PEOPLE,
  type Person,
  ROOMS,
  type Room,
  TEAMS,
  who,
} from "./cast";
import { writeHarbourLog } from "./harbour_log";
import { loadPicture } from "./seed_files";
import { writeConversation } from "./write_conversation";

/** The person whom a newcomer signs in as; what is unread waits for her. */
export const DEMO_USER = "maralindqvist";
export const DEMO_PASSWORD = "harbour-lights";
/** Signs in with a code as well, and hasn't accepted the terms yet; the secret is for an authenticator app. */
export const DEMO_MFA_USER = "nadiaostrov";
export const DEMO_MFA_SECRET = "KRKFBALWPV0MJ2HIBECD93NT";

/**
 * Ties the terms named in the settings to those that the accounts have accepted, so both places
 * have to use this constant.
 */
const TERMS_ID = "demo-terms";

/** Shows newcomers what a server can switch on; tests start without, and switch on what they need. */
export const DEMO_CONFIG = {
  EnableBanner: "true",
  BannerText: "The council visits on **Wednesday at ten**. Coffee, calm and one tidy desk, please. :coffee:",
  ExperimentalViewArchivedChannels: "true",
  ExperimentalTimezone: "true",
  ExperimentalPrimaryTeam: "tidewatch",
  EnableCustomTermsOfService: "true",
  CustomTermsOfServiceId: TERMS_ID,
};

// One hash for all demo accounts, since they share the password, and hashing is slow by design.
const password = hashPassword(DEMO_PASSWORD);

const DAY_MS = 24 * 60 * 60 * 1000;
/** The same ids after every start, so that links into the demo keep working. */
const ID_SEED = 74;
/**
 * Each name needs a picture called `emoji_` and the name, such as `emoji_old_rope`.
 */
const CUSTOM_EMOJIS = ["lighthouse", "high_tide", "ship_it", "old_rope"];

export function seedDemo(store: Store, url: string): void {
  const now = Date.now();
  const demo: Demo = { store, url, now, start: now - 22 * DAY_MS, people: new Map(), posts: new Map() };
  store.newId = createIdSource(createRandom(ID_SEED));
  addArticles(store, url);
  for (const [name, person] of Object.entries({ ...PEOPLE, ...OUTSIDERS })) {
    demo.people.set(name, addDemoPerson(demo, person));
  }
  for (const [name, { organization }] of Object.entries(OUTSIDERS)) {
    store.outsiders.set(who(demo, name).id, organization);
  }
  // Replaces the whole entry, so the password has to be given again beside the secret.
  store.credentials.set(who(demo, "nadia").id, { password, mfaSecret: DEMO_MFA_SECRET });
  const bot = who(demo, "harbour");
  // The bot was added like a person, with the shared password; this takes its sign-in away again.
  store.credentials.delete(bot.id);
  store.saveUser({ ...bot, is_bot: true });
  store.bots.set(bot.id, {
    user_id: bot.id,
    username: bot.username,
    display_name: bot.first_name,
    description: bot.position,
    owner_id: who(demo, "tomas").id,
  });
  addEmojis(demo);
  addTeams(demo);
  addConversations(demo);
  // Without this, whatever is created after seeding would go on drawing from the fixed sequence,
  // the same one after every start.
  store.newId = randomId;
}

function addDemoPerson({ store, start }: Demo, person: Person): UserRecord {
  const { name, position, status, locale = "en", automaticReply = "" } = person;
  const [firstName, lastName] = name;
  const roles = firstName === "Tomas" ? "system_user system_admin" : "system_user";
  const draft = { firstName, lastName, position, roles, createAt: start };
  const added = addPerson(store, draft, password);
  // Later spreads win over what `addPerson` returned. An empty `automaticReply` or a false
  // comparison spreads nothing, so the other accounts keep the values they came with.
  const user = store.saveUser({
    ...added,
    locale,
    last_picture_update: start,
    ...(automaticReply && {
      notify_props: {
        ...added.notify_props,
        auto_responder_active: "true",
        auto_responder_message: automaticReply,
      },
    }),
    ...(added.username !== DEMO_MFA_USER && {
      terms_of_service_id: TERMS_ID,
      terms_of_service_create_at: start,
    }),
  });
  store.pictures.set(user.id, loadPicture(`person_${user.username}`));
  // "dnd" and "ooo" are stored as the person's own choice, any other status is not.
  store.statuses.set(user.id, { status, chosen: status === "dnd" || status === "ooo" });
  return user;
}

function addEmojis(demo: Demo): void {
  const { store, start } = demo;
  const creatorId = who(demo, "ines").id;
  for (const name of CUSTOM_EMOJIS) {
    addEmoji(store, { name, creatorId, createAt: start }, loadPicture(`emoji_${name}`));
  }
}

function addTeams(demo: Demo): void {
  const { store, start } = demo;
  for (const [name, { displayName, members }] of Object.entries(TEAMS)) {
    const team = addTeam(store, name, displayName, start);
    store.pictures.set(team.id, loadPicture(`team_${name}`));
    store.teams.set(team.id, { ...team, last_team_icon_update: start });
    for (const member of members) {
      addTeamMember(store, team.id, who(demo, member).id, member === "tomas");
    }
    for (const room of ROOMS.filter((each) => each.team === name)) {
      addRoom(demo, team.id, room);
    }
  }
}

function addRoom(demo: Demo, teamId: string, room: Room): void {
  const { store, start } = demo;
  // A room without a list of its own takes in the whole team.
  const members = room.members ?? TEAMS[room.team].members;
  const channel = addChannel(store, {
    teamId,
    type: room.isPrivate ? "P" : "O",
    name: room.name,
    displayName: room.displayName,
    purpose: room.purpose,
    header: (room.header ?? "").replaceAll("{server}", demo.url),
    creatorId: who(demo, "leila").id,
    createAt: start,
  });
  for (const member of members) {
    addChannelMember(
      store,
      channel.id,
      who(demo, member).id,
      start,
      member === "tomas" || member === "leila",
    );
  }
  // Muting alters the membership made just above, so whoever is named in `mutedBy` has to be among
  // the room's members as well.
  for (const name of room.mutedBy ?? []) {
    const member = store.channelMember(channel.id, who(demo, name).id);
    const notifyProps = { ...member.notify_props, mark_unread: "mention" as const };
    store.channelMembers.set(channel.id, member.user_id, { ...member, notify_props: notifyProps });
  }
  if (room.text) {
    writeConversation(demo, channel, room.text);
  } else {
    writeHarbourLog(demo, channel);
  }
  if (room.isArchived) {
    // Read again, since `channel` dates from before the posts were written. The archiving comes 1
    // ms after the last post, so a `last_post_at` of 5000 gives a `delete_at` of 5001 and no post
    // is later than the end of its room.
    const written = store.channel(channel.id);
    store.saveChannel({ ...written, delete_at: written.last_post_at + 1 });
  }
}

const SHOWN = { D: "direct_channel_show", G: "group_channel_show", E: "outside_channel_show" };

function addConversations(demo: Demo): void {
  const { store, start } = demo;
  for (const { type, members, text, choice = "" } of CONVERSATIONS) {
    const ids = members.map((name) => who(demo, name).id);
    const [first = "", second = ""] = ids;
    const channel = addConversation(store, type, ids, start);
    for (const id of ids) {
      // A group is shown under its channel's id, the other types under the other person's id: with
      // members a and b, a gets a preference for b, and b one for a.
      const others = type === "G" ? [channel.id] : ids.filter((other) => other !== id);
      // Whoever doesn't want to hear of somebody doesn't see them either.
      const isHidden = id === first && isClosed(choice);
      for (const name of isHidden ? [] : others) {
        setPreference(store, id, SHOWN[type], name);
      }
    }
    // There is one rule for each direction: the first member's towards the second follows the
    // entry, the way back is fixed.
    if (type === "E") {
      createRule(store, first, second, choice);
      createRule(store, second, first, "never");
    }
    writeConversation(demo, channel, text);
  }
}
