import { vi } from "vitest";
import type { PostRecord, ReactionRecord } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import { type App, loadApp } from "@/testing/test_app";
import type { ChatServer } from "../../server/chat_server";
import { writePost } from "../../server/posting";
import { createIdSource, createRandom } from "../../server/random";
import { addChannel, addChannelMember, addPerson, addTeam, addTeamMember } from "../../server/records";
import { createChatServer } from "../../server/start";
import { Store } from "../../server/store";
import { createTestNetwork } from "../../server/test_network";

const SERVER_URL = "https://chat.test";
const NAMES = ["Ada", "Ben", "Cleo"];

/** Of a channel that holds so many, an app loads only what is new. */
const OLD_POSTS = 15;

/** A team with two channels, of which everybody is a member. */
function createSmallStore(newId: () => string): Store {
  const store = new Store();
  store.newId = newId;
  const createAt = Date.now();
  const people = NAMES.map((firstName) => addPerson(store, { firstName, lastName: "Test", createAt }).id);
  const team = addTeam(store, "crew", "Crew", createAt);
  const channels = ["general", "deck"].map(
    (name) => addChannel(store, { teamId: team.id, name, creatorId: "", createAt }).id,
  );
  for (const id of people) {
    addTeamMember(store, team.id, id);
    for (const channelId of channels) {
      addChannelMember(store, channelId, id, createAt);
    }
  }
  for (const channelId of channels) {
    for (let index = 0; index < OLD_POSTS; index += 1) {
      const userId = people[index % people.length] ?? "";
      writePost(store, { channelId, userId, message: `Old ${index}` }, createAt);
    }
  }
  return store;
}

/** Lets time pass until the work is done. */
async function finish(work: Promise<unknown>): Promise<void> {
  let isDone = false;
  const done = work.finally(() => {
    isDone = true;
  });
  while (!isDone) {
    await vi.advanceTimersByTimeAsync(100);
  }
  await done;
}

type Network = ReturnType<typeof createTestNetwork>;

async function signIn(app: App, server: ChatServer, network: Network, user: UserRecord) {
  const device = app.createTestDevice();
  const { dispatch, getState, restored } = app.createAppStore(device.facilities);
  await finish(restored);
  app.Vadivi4.setUrl(SERVER_URL);
  app.Vadivi4.setToken(server.sessions.open(user.id, "").token);
  const teams = [...server.store.teams.values()];
  dispatch({ type: "CLIENT_CONFIG_RECEIVED", data: server.config });
  dispatch({ type: "RECEIVED_SERVER_VERSION", data: server.version });
  dispatch({ type: "RECEIVED_ME", data: user });
  dispatch({ type: "RECEIVED_TEAMS_LIST", data: teams });
  for (const { id } of teams) {
    const members = [...server.store.teamMembers.inRow(id).values()];
    const data = members.filter((member) => member.user_id === user.id);
    dispatch({ type: "RECEIVED_MY_TEAM_MEMBERS", data });
    dispatch({ type: "SELECT_TEAM", data: id });
    await finish(dispatch(app.loadChannelsIfNecessary(id)));
    await finish(dispatch(app.selectInitialChannel(id)));
  }
  const connect = () => void dispatch(app.init("web", "", "", network.WebSocket));
  connect();

  const person = {
    app,
    device,
    dispatch,
    getState,
    connect,
    name: user.first_name,
    userId: user.id,
    get channelId() {
      return getState().entities.channels.currentChannelId;
    },
    /** The posts on screen, without those of which only a stub is left. */
    getPosts(): PostRecord[] {
      const { posts, postsInChannel } = getState().entities.posts;
      const ids = (postsInChannel[person.channelId] ?? []).flatMap(({ order }) => order);
      return ids.flatMap((id) => posts[id] ?? []).filter((post) => post.state !== "DELETED");
    },
    getReactions: (postId: string): ReactionRecord[] =>
      Object.values(getState().entities.posts.reactions[postId] ?? {}),
    goTo: (channelId: string) => finish(dispatch(app.handleSelectChannel(channelId))),
    async leave() {
      await dispatch(app.close());
      app.Vadivi4.endSession();
    },
  };
  return person;
}

export type Person = Awaited<ReturnType<typeof signIn>>;

/** For tests: three people, each with an app of their own, and one server, all on the clock of the test. */
export async function loadApps(): Promise<App[]> {
  const apps: App[] = [];
  for (const _name of NAMES) {
    apps.push(await loadApp());
  }
  return apps;
}

export async function createWorld(apps: App[], seed: number, trace?: (text: string) => void) {
  vi.setSystemTime(new Date("2026-03-02T08:00:00Z"));
  const random = createRandom(seed);
  const server = createChatServer(SERVER_URL, createSmallStore(createIdSource(random)));
  const network = createTestNetwork(server, random, trace);
  vi.stubGlobal("fetch", network.fetch);
  const people: Person[] = [];
  const users = [...server.store.users.values()];
  for (const [index, app] of apps.entries()) {
    const user = users[index];
    if (user) {
      people.push(await signIn(app, server, network, user));
    }
  }
  return { random, server, network, people };
}
