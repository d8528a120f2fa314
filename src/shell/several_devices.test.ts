/*
 * Plays scenes on four app instances of one user against one server and compares what they show as
 * lists of text lines. The apps are loaded once, while `world`, with its server, network and
 * people, is made anew for each test, so the helpers look up names and ids in it only when they
 * are called. Two tables hold most of the scenes; play() runs one of them with the devices in
 * different conditions and compares their look(). Time is faked, so timers fire only when
 * something moves the clock, mostly wait().
 */
import { setMaxListeners } from "node:events";
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test, vi } from "vitest";
import { displayUsername } from "@/model/people/user_utils";
import { isPostFlagged } from "@/model/posts/post_utils";
import { makeGetChannelRow } from "@/selectors/channel_row";
import { getCurrentChannel } from "@/selectors/channels";
import { getCurrentUser } from "@/selectors/common";
import { getDrawerSections } from "@/selectors/drawer_sections";
import { makePreparePostIdsForPostList } from "@/selectors/post_list";
import { countReplies, getPost, getPostIdsInChannel, getReactionsForPosts } from "@/selectors/posts";
import { getBool, getMyPreferences, getTeammateNameDisplaySetting, getTheme } from "@/selectors/preferences";
import { getChannelDrawerBadgeCount, getMyTeams, makeGetBadgeCountForTeamId } from "@/selectors/teams";
import { getBadgeCount } from "@/selectors/unread_counts";
import { getStatusForUserId, getUser } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";
import type { App } from "@/testing/test_app";
import { setUpDevices } from "@/testing/test_devices";
import { createWorld, finish, loadApps, type Person } from "@/testing/test_world";
import { joinTeam } from "../../server/memberships";
import { publishPost } from "../../server/posting";
import { addChannel, addChannelMember, addTeam, addTeamMember } from "../../server/records";
import type { Store } from "../../server/store";

/*
 * Ada has several devices. What she does on one of them, or what befalls her, has to look the same on the others: on the
 * one that hears of it live, on the one that has been asleep, and on the one that starts with what it had saved. It is
 * compared with what a device shows on which she signs in after that.
 */

const NEWEST = 15;

/** Two more teams: one in which everybody is, with a channel that all have muted, and one that Ada doesn't know yet. */
function addTeams(store: Store): void {
  const createAt = Date.now();
  // Conversations have an empty team_id and are left as they are. The others show their plain name
  // from here on, which one deed changes for "deck".
  for (const channel of [...store.channels.values()].filter(({ team_id }) => team_id)) {
    store.saveChannel({ ...channel, display_name: channel.name });
  }
  // Gives back the new channels only; the id of the team is read from the first of them below.
  const add = (teamName: string, channelNames: string[]) => {
    const team = addTeam(store, teamName, teamName, createAt);
    return channelNames.map((name) =>
      addChannel(store, { teamId: team.id, name, displayName: name, creatorId: "", createAt }),
    );
  };
  // Nobody is made a member here, so that a deed can take Ada into this team later.
  add("dock", ["general"]);
  const channels = add("harbour", ["general", "pier", "crane", "engine"]);
  for (const userId of store.users.keys()) {
    // Everybody begins with the same status. look() prints Ada's, and one deed sets it to "dnd".
    store.statuses.set(userId, { status: "online", chosen: true });
    addTeamMember(store, channels[0]?.team_id ?? "", userId);
    for (const { id, name } of channels) {
      // The membership is saved a second time, now with notify_props that hold mark_unread alone.
      // "mention" is what these tests mean by a muted channel.
      const member = addChannelMember(store, id, userId, createAt);
      const mark_unread = name === "engine" ? "mention" : "all";
      store.channelMembers.set(id, userId, { ...member, notify_props: { mark_unread } });
    }
  }
}

/**
 * Shared by all tests of the file, unlike the world below, which beforeEach replaces.
 */
let apps: App[];
let world: Awaited<ReturnType<typeof createWorld>>;

/** By its name, and "@" with that of its team unless it is the first one; of a conversation, by who is in it with Ada. */
function idOf(name: string): string {
  const { store } = world.server;
  // "pier@harbour" gives the channel "pier" in the team "harbour"; "deck" has no second part and
  // gets "crew".
  const [channelName = "", teamName = "crew"] = name.split("@");
  // The name of a conversation is made of both user ids, sorted, with "__" between them. For "ben"
  // these are the ids of adatest and bentest.
  const conversation = [userIdOf("ada"), store.findUserByName(`${name}test`)?.id ?? ""].sort().join("__");
  // A channel of the team comes first, and only a name that isn't found there is taken for a
  // person. So no channel of "crew" may be called like one of the people used here.
  const channel =
    store.findChannelByName(store.findTeamByName(teamName)?.id ?? "", channelName) ??
    store.findChannelByName("", conversation);
  // expect.fail throws, so a mistyped name ends the test here instead of going on with an empty
  // id.
  return channel?.id ?? expect.fail(`There is no channel "${name}"`);
}

const userIdOf = (name: string) => world.server.store.findUserByName(`${name}test`)?.id ?? expect.fail(name);

/** Asks the server in the name of somebody, as from a device that isn't here. */
const as =
  (name: string) =>
  async (method: string, path: string, body?: unknown): Promise<{ id: string }> => {
    // A session of its own for each request, so that none of them is tied to a device under test.
    const { token } = world.server.sessions.open(userIdOf(name), "");
    // Without a body JSON.stringify returns undefined, and the request carries none, as with the
    // DELETE calls below.
    const answer = await world.network.fetch(`${world.server.url}/api/v4${path}`, {
      method,
      headers: { Authorization: `Bearer ${token}` },
      body: JSON.stringify(body),
    });
    // Read before the status is looked at, because a refusal has its reason in the body and the
    // failure quotes it.
    const content = await answer.json();
    return answer.ok ? content : expect.fail(`${method} ${path}: ${content.message}`);
  };

const ada = as("ada");
const ben = as("ben");

/**
 * Ben is the author whatever the channel, and the post goes straight into the server's posting
 * code, without a request.
 */
const write = (channel: string, message: string, rootId?: string) =>
  publishPost(world.server, { channelId: idOf(channel), userId: userIdOf("ben"), message, rootId });
/**
 * The text names Ada by her username, which makes it a mention and not just an unread message.
 */
const call = (channel: string) => write(channel, "@adatest?");
const read = (channel: string) => ada("POST", "/channels/members/me/view", { channel_id: idOf(channel) });
const leave = (channel: string) => ada("DELETE", `/channels/${idOf(channel)}/members/me`);
const takeOut = (channel: string) => ben("DELETE", `/channels/${idOf(channel)}/members/${userIdOf("ada")}`);
const archive = (channel: string) => ben("DELETE", `/channels/${idOf(channel)}`);
/**
 * "mention" mutes the channel and "all" undoes that, as in addTeams().
 */
const hear = (channel: string, mark_unread: "all" | "mention") =>
  ada("PUT", `/channels/${idOf(channel)}/members/me/notify_props`, { mark_unread });
const join = (channel: string) =>
  ada("POST", `/channels/${idOf(channel)}/members`, { user_id: userIdOf("ada") });
const set = (category: string, name: string, value: string) =>
  ada("PUT", "/users/me/preferences", [{ user_id: userIdOf("ada"), category, name, value }]);
const unset = (category: string, name: string) =>
  ada("POST", "/users/me/preferences/delete", [{ user_id: userIdOf("ada"), category, name }]);

/** The newest posts of the first channel, by how many there are after them. */
const findPost = (place: number) => world.server.store.postsOfChannel(idOf("general")).at(-1 - place) ?? "";
/**
 * Places count from the end: findPost(2) takes at(-3), the third newest. The place is worked out
 * at the time of the call, so a new post in the channel moves it.
 */
const react = (place: number) =>
  ada("POST", "/reactions", { user_id: userIdOf("ada"), post_id: findPost(place), emoji_name: "heart" });

/**
 * Ada's question is the root and Ben's two answers hang on it. Deleting the root therefore
 * concerns three posts, two of them by somebody else.
 */
async function writeThread(channel: string): Promise<string> {
  const { id } = await ada("POST", "/posts", { channel_id: idOf(channel), message: "Who has the key?" });
  for (const message of ["Not me", "Nor me"]) {
    write(channel, message, id);
  }
  return id;
}

/**
 * Both are functions because the tables are built when the file is loaded, when there is no world
 * yet in which idOf() could look anything up.
 */
interface Deed {
  /** What has happened before, on all devices. */
  before?: () => unknown;
  /**
   * Happens while only one of the devices is listening. It has to change something that look()
   * prints, or play() fails.
   */
  deed: () => unknown;
}

/**
 * Carries the id of a thread from `before` to `deed` of the same scene.
 */
let rootId = "";

/**
 * The devices have "crew" open meanwhile, so at first only badges can tell of these deeds. The
 * channels themselves are compared once play() has gone to "harbour".
 */
const inOtherTeam: Record<string, Deed> = {
  "reads a channel": { before: () => call("pier@harbour"), deed: () => read("pier@harbour") },
  "leaves one of two channels with a call": {
    // Two calls, so that the one in "crane" has to remain in the count when "pier" goes with its
    // own.
    before: () => [call("pier@harbour"), call("crane@harbour")],
    deed: () => leave("pier@harbour"),
  },
  "is taken out of a channel": { before: () => call("pier@harbour"), deed: () => takeOut("pier@harbour") },
  "sees a channel archived": { before: () => call("pier@harbour"), deed: () => archive("pier@harbour") },
  "mutes a channel": {
    before: () => write("pier@harbour", "Hello"),
    deed: () => hear("pier@harbour", "mention"),
  },
  "wants to hear of a muted channel": {
    // "engine" is muted from the beginning, so this message starts to matter only through the
    // deed.
    before: () => write("engine@harbour", "Hello"),
    deed: () => hear("engine@harbour", "all"),
  },
  "joins a channel, and is called there": {
    // addTeams() has put everybody into this channel; she can join only after she has left.
    before: () => leave("pier@harbour"),
    deed: async () => {
      // Awaited, since the call has to find her as a member.
      await join("pier@harbour");
      call("pier@harbour");
    },
  },
  "is called": { deed: () => call("pier@harbour") },
  "is called here, while a muted channel goes on there": {
    // The message in the muted channel should change nothing by itself. The call in "deck" gives
    // the live device the visible change that play() asks for.
    deed: () => [write("engine@harbour", "Hello"), call("deck")],
  },
};

const deeds: Record<string, Deed> = {
  "reads a channel": { before: () => call("deck"), deed: () => read("deck") },
  "reads a conversation": { before: () => write("ben", "Hello"), deed: () => read("ben") },
  "writes in another channel": {
    before: () => call("deck"),
    deed: () => ada("POST", "/posts", { channel_id: idOf("deck"), message: "Yes" }),
  },
  "is written to": { deed: () => write("ben", "Hello") },
  "mutes a channel": { before: () => write("deck", "Hello"), deed: () => hear("deck", "mention") },
  "wants to hear of a muted channel": {
    before: async () => {
      // Muted first, so that the message arrives in a channel that is already muted.
      await hear("deck", "mention");
      write("deck", "Hello");
    },
    deed: () => hear("deck", "all"),
  },
  "leaves a channel": { before: () => call("lounge"), deed: () => leave("lounge") },
  "is taken out of a private channel": { before: () => call("cabin"), deed: () => takeOut("cabin") },
  "leaves the channel that is open on the others": {
    // Opens the channel on the three devices that play() still has in world.people, so that the
    // deed takes away what they have before them.
    before: () => goTo("lounge"),
    deed: () => leave("lounge"),
  },
  "sees the open channel archived": { before: () => goTo("lounge"), deed: () => archive("lounge") },
  "joins a channel": { before: () => leave("lounge"), deed: () => join("lounge") },
  "creates a channel": {
    deed: () => {
      const team_id = world.server.store.findTeamByName("crew")?.id;
      return ada("POST", "/channels", { team_id, type: "O", name: "galley", display_name: "Galley" });
    },
  },
  "changes what channels are called and about": {
    deed: async () => {
      // The name appears in the drawer and the header in the line of the open channel, so both
      // parts of look() are touched.
      await ada("PUT", `/channels/${idOf("deck")}/patch`, { display_name: "Sun deck" });
      await ada("PUT", `/channels/${idOf("general")}/patch`, { header: "All aboard" });
    },
  },
  "favours a channel": { deed: () => set("favorite_channel", idOf("deck"), "true") },
  "favours it no more": {
    before: () => set("favorite_channel", idOf("deck"), "true"),
    deed: () => unset("favorite_channel", idOf("deck")),
  },
  "closes a conversation": {
    before: () => write("ben", "Hello"),
    deed: async () => {
      await read("ben");
      await set("direct_channel_show", userIdOf("ben"), "false");
    },
  },
  "opens a conversation": {
    deed: async () => {
      await ada("POST", "/channels/direct", [userIdOf("ada"), userIdOf("emil")]);
      await set("direct_channel_show", userIdOf("emil"), "true");
    },
  },
  "edits, pins, flags and likes messages": {
    // Four different posts, so that each change shows in a line of its own.
    deed: async () => {
      await ada("PUT", `/posts/${findPost(3)}/patch`, { message: "Something else" });
      await ada("POST", `/posts/${findPost(0)}/pin`);
      await set("flagged_post", findPost(1), "true");
      await react(2);
    },
  },
  "takes that back": {
    // The same places as in the deed. They mean the same posts only as long as nothing is written
    // in "general" in between.
    before: async () => {
      await ada("POST", `/posts/${findPost(0)}/pin`);
      await set("flagged_post", findPost(1), "true");
      await react(2);
    },
    deed: async () => {
      await ada("POST", `/posts/${findPost(0)}/unpin`);
      await unset("flagged_post", findPost(1));
      await ada("DELETE", `/users/me/posts/${findPost(2)}/reactions/heart`);
    },
  },
  "deletes a message": { deed: () => ada("DELETE", `/posts/${findPost(3)}`) },
  "deletes a thread": {
    before: async () => {
      rootId = await writeThread("general");
    },
    deed: () => ada("DELETE", `/posts/${rootId}`),
  },
  "deletes a thread in another channel, and is called there": {
    before: async () => {
      rootId = await writeThread("deck");
      // The visits let the devices load the thread and then leave it, so that they have it in
      // their state, but not open, when it is deleted.
      await goTo("deck");
      await goTo("general");
    },
    deed: async () => {
      await ada("DELETE", `/posts/${rootId}`);
      call("deck");
    },
  },
  "changes how all looks": {
    deed: async () => {
      await set("display_settings", "use_military_time", "true");
      // Changes the names of authors too, since describePost() writes them according to this
      // setting.
      await set("display_settings", "name_format", "username");
      // For all teams.
      await set("theme", "", JSON.stringify({ sidebarBg: "#123456" }));
    },
  },
  "changes the own profile": {
    // The stored notify_props are sent along whole, so that `push` is the only one of them that
    // the deed sets anew.
    deed: () =>
      ada("PUT", "/users/me/patch", {
        nickname: "Captain",
        locale: "de",
        notify_props: { ...world.server.store.user(userIdOf("ada")).notify_props, push: "all" },
      }),
  },
  "doesn't want to be disturbed": {
    deed: () => ada("PUT", "/users/me/status", { user_id: userIdOf("ada"), status: "dnd" }),
  },
  "is taken into a team": {
    deed: () => {
      const { id = "" } = world.server.store.findTeamByName("dock") ?? {};
      // Done directly on the server, with Ben as the one who adds her. The call comes after it,
      // when she belongs to the team.
      joinTeam(world.server, id, userIdOf("ada"), userIdOf("ben"));
      call("general@dock");
    },
  },
};

/**
 * One instance of each selector reads the states of all devices, so a difference comes from the
 * state and not from the way it is read.
 */
const getRows = makePreparePostIdsForPostList();
const getRow = makeGetChannelRow();
const getTeamBadge = makeGetBadgeCountForTeamId();

const getRowIds = (state: StoreState) => {
  const postIds = getPostIdsInChannel(state, getCurrentChannel(state)?.id ?? "");
  // Fixed values instead of the device's own, so that rows don't depend on when it last viewed the
  // channel.
  return getRows(state, { postIds, lastViewedAt: 0, indicateNewMessages: false });
};

const isStub = (state: StoreState, id: string) => getPost(state, id)?.state === "DELETED";

function describePost(state: StoreState, id: string): string {
  // A row needn't be a post. Without an entry in the state the id itself stands in for the
  // message, so the row is still compared.
  const { user_id = "", message = id, edit_at = 0, is_pinned } = getPost(state, id) ?? {};
  const reactions = Object.values(getReactionsForPosts(state)[id] ?? {}).map(({ emoji_name }) => emoji_name);
  const author = displayUsername(getUser(state, user_id), getTeammateNameDisplaySetting(state));
  const marks = {
    edited: edit_at > 0,
    pinned: is_pinned,
    flagged: isPostFlagged(id, getMyPreferences(state)),
  };
  // Keeps the names of the marks that are set: a post that is edited and flagged, but not pinned,
  // gives "edited" and "flagged". They end up after the number of replies, separated by commas.
  const shown = Object.entries(marks).flatMap(([mark, isThere]) => (isThere ? mark : []));
  return [
    author,
    message,
    `${countReplies(state.entities.posts, id)} replies`,
    ...shown,
    ...reactions,
  ].join();
}

/** What is before the person's eyes, line by line. */
function look({ getState, userId }: Person): string[] {
  const state = getState();
  const channel = getCurrentChannel(state);
  const user = getCurrentUser(state);
  // Sorted below, so that the order in which a device has come to know the teams makes no
  // difference.
  const teams = getMyTeams(state).map(({ id, name }) => `${name} ${getTeamBadge(state, id)}`);
  // Stubs are taken out before the list is cut to NEWEST. Otherwise a device with a stub among its
  // newest rows would show one post fewer than a device that never had the deleted one.
  return [
    `title ${getBadgeCount(state)}`,
    `other teams ${getChannelDrawerBadgeCount(state)}`,
    ...teams.sort(),
    ...getDrawerSections(state).flatMap(({ name, items }) => [
      name,
      ...items.map((id) => JSON.stringify(getRow(state, id))),
    ]),
    `channel ${channel?.display_name}: ${channel?.header}`,
    ...getRowIds(state)
      .filter((id) => !isStub(state, id))
      .slice(0, NEWEST)
      .map((id) => describePost(state, id)),
    `I am ${getStatusForUserId(state, userId)} ${JSON.stringify([user?.nickname, user?.locale, user?.notify_props])}`,
    `sidebar ${getTheme(state).sidebarBg}, 24 hours ${getBool(state, "display_settings", "use_military_time")}`,
  ];
}

/**
 * Moves the fake clock, runs the timers that fall due and lets promises settle in between.
 */
const wait = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

/** On all devices, one after the other. */
async function goTo(channel: string): Promise<void> {
  // Walks world.people as it is now, so a device that play() has taken out isn't moved.
  for (const person of world.people) {
    await person.goTo(idOf(channel));
  }
  await wait(1000);
}

/** As the screens do. */
async function goToTeam(name: string): Promise<void> {
  const { id = "" } = world.server.store.findTeamByName(name) ?? {};
  for (const { dispatch, app } of world.people) {
    dispatch(app.handleTeamChange(id));
    // Not awaited: what it does may need timers, and those run only in the wait() below.
    void dispatch(app.openTeam(id));
  }
  await wait(5000);
}

beforeAll(async () => {
  // Without a target this sets Node's default for new emitters, and 0 means no limit. Several apps
  // in one process would otherwise bring warnings.
  setMaxListeners(0);
  // Before the apps are loaded, for modules that look at it while they are being evaluated.
  vi.stubEnv("NODE_ENV", "production");
  apps = await loadApps(4);
  // The apps outlive each world, so the listener looks up its person by index when the event
  // comes. There is none for the last device while play() has taken it out.
  for (const [device, app] of apps.entries()) {
    app.AppEventEmitter.on("switch_to_default_channel", (teamId) =>
      world.people[device]?.dispatch(app.selectDefaultChannel(teamId)),
    );
  }
  // Only after loading, which takes real time. From here on the clock stands still unless a test
  // moves it.
  vi.useFakeTimers();
  setUpDevices();
}, 600_000);
beforeEach(async () => {
  world = await createWorld(apps, 1, { prepare: addTeams, ownerOf: () => 0 });
  // "deck" is visited first, so that all devices have seen both channels and end up in "general".
  await goTo("deck");
  await goTo("general");
});
afterEach(async () => {
  // The people leave while the timers still exist; what is left of these is dropped afterwards, so
  // that it can't fire in the next test.
  for (const person of world.people) {
    await person.leave();
  }
  vi.clearAllTimers();
});
afterAll(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});

async function play({ before, deed }: Deed, places: (() => Promise<unknown>)[]): Promise<void> {
  // The place in the list decides the part: the first listens throughout, the second loses its
  // connection, the third is ended, the fourth signs in at the end.
  const [awake, asleep, closed, later] = world.people as [Person, Person, Person, Person];
  // Signed out before anything happens and removed from the list, so that goTo() in `before`
  // doesn't move it. Its later view comes from the server and can serve as the measure.
  await later.signOut();
  world.people.pop();
  await finish(before?.());
  await wait(5000);
  const lookedBefore = look(awake);

  // This app keeps its state in memory and only closes, while the next one is ended and has to
  // start again.
  void asleep.dispatch(asleep.app.close(true));
  closed.end();
  await wait(1000);
  await finish(deed());
  await wait(5000);
  const live = look(awake);
  // Without this a deed that nobody can see would pass, since all devices would agree on the old
  // view.
  expect(live).not.toEqual(lookedBefore);

  asleep.connect();
  await closed.start();
  await later.signIn(world.server.store.user(userIdOf("ada")));
  // Back in the list, so that the visits below include it.
  world.people.push(later);
  await wait(10_000);
  // Compares the view from before the others came back: what was heard live has to be right
  // without a reload.
  expect(live).toEqual(look(later));
  for (const goThere of places) {
    await goThere();
    const shown = look(later);
    // Compared in one object, so that a failure names each device that differs.
    expect({ awake: look(awake), asleep: look(asleep), closed: look(closed) }).toEqual({
      awake: shown,
      asleep: shown,
      closed: shown,
    });
    // What is deleted leaves a stub where it was seen.
    const countStubs = ({ getState }: Person) =>
      getRowIds(getState()).filter((id) => isStub(getState(), id)).length;
    // The newcomer is left out, as it never saw what was deleted and needn't have a stub.
    expect([asleep, closed].map(countStubs)).toEqual([countStubs(awake), countStubs(awake)]);
  }
}

const stay = () => wait(0);

test.each(Object.entries(deeds))("somebody who %s sees that on all devices", (_name, deed) =>
  play(deed, [stay, () => goTo("deck")]),
);

describe.each([
  ["that was never open", stay],
  ["that was open before", () => goToTeam("harbour").then(() => goToTeam("crew"))],
])("in another team %s", (_team, visit) => {
  test.each(Object.entries(inOtherTeam))("somebody who %s sees that on all devices", async (_name, deed) => {
    // Before play(), while all four devices are still in the list.
    await visit();
    await play(deed, [stay, () => goToTeam("harbour")]);
  });
});

test.each<[string, (channel: string) => unknown]>([
  ["reads", read],
  ["leaves", leave],
  ["is taken out of", takeOut],
  ["sees archived", archive],
])("of a channel that somebody %s no notification is left", async (_what, deed) => {
  const [awake, asleep, closed] = world.people as [Person, Person, Person];
  const left = ["deck", "crane@harbour"];
  const gone = ["lounge", "pier@harbour"];
  const expectOnAll = (channels: string[]) => {
    const ids = channels.map(idOf).sort();
    const shown = [awake, asleep, closed].map((person) => person.getNotifications().sort());
    // Sorted on both sides, because only the set of channels matters. It also catches a
    // notification that is there twice.
    expect(shown).toEqual([ids, ids, ids]);
  };
  for (const person of world.people) {
    person.lookAway();
  }
  // forEach passes the index too; call() takes only the channel and ignores it.
  [...left, ...gone].forEach(call);
  await wait(5000);
  // Makes sure that all four were there on each device, so that their absence later means
  // something.
  expectOnAll([...left, ...gone]);
  void asleep.dispatch(asleep.app.close(true));
  closed.end();
  for (const channel of gone) {
    await finish(deed(channel));
  }
  await wait(5000);
  asleep.connect();
  await closed.start();
  await wait(10_000);
  // The two other calls must survive, so clearing everything wouldn't pass.
  expectOnAll(left);
});

test("whoever has changed the password signs in anew on the other devices, and finds there what they were writing", async () => {
  const [awake, asleep] = world.people as [Person, Person];
  const { server } = world;
  for (const { dispatch, app } of [awake, asleep]) {
    dispatch(app.handlePostDraftChanged(idOf("general"), "Dear all"));
  }
  await wait(5000);
  void asleep.dispatch(asleep.app.close(true));
  // Plays the change of password from the server's side: all her sessions end and their sockets
  // are cut. The sleeping device can learn of it only when it connects again.
  for (const session of server.sessions.ofUser(userIdOf("ada"))) {
    server.sessions.close(session);
    server.sockets.drop(session);
  }
  await wait(30_000);
  asleep.connect();
  await wait(30_000);
  for (const person of [awake, asleep]) {
    // An empty id means that the app has signed the user out by itself. Only then does signing in
    // anew prove that the draft has outlived it.
    expect(person.getState().entities.users.currentUserId).toBe("");
    await person.signIn(server.store.user(userIdOf("ada")));
    await wait(1000);
    expect(person.getState().views.channel.drafts[idOf("general")]?.draft).toBe("Dear all");
  }
});

test("the others see the local time of somebody who travels", async () => {
  const { server } = world;
  server.config = { ...server.config, ExperimentalTimezone: "true" };
  // The setting is announced before the device goes to sleep, so that it knows of it when it comes
  // back.
  server.events.configChanged(server.config);
  await wait(1000);
  const [, asleep] = world.people as [Person, Person];
  void asleep.dispatch(asleep.app.close(true));
  await wait(1000);
  // The zone changes while the device is away, and it has to tell the server on its return.
  vi.stubEnv("TZ", "Asia/Tokyo");
  asleep.connect();
  await wait(5000);
  expect(server.store.user(userIdOf("ada")).timezone?.automaticTimezone).toBe("Asia/Tokyo");
  vi.stubEnv("TZ", undefined);
});
