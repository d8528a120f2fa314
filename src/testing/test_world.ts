import { vi } from "vitest";
import type { PostRecord, ReactionRecord } from "@/model/types/posts";
import type { UserRecord } from "@/model/types/users";
import { getPost, getPostIdsInChannel, makeGetPostsForThread } from "@/selectors/posts";
import type { Dispatch, Operation } from "@/state/types/actions";
import { type App, loadApp } from "@/testing/test_app";
import { onDevice } from "@/testing/test_devices";
import type { createTestStorage } from "@/testing/test_storage";
import type { ChatServer } from "../../server/chat_server";
import { writePost } from "../../server/posting";
import { createIdSource, createRandom } from "../../server/random";
import {
  addChannel,
  addChannelMember,
  addConversation,
  addPerson,
  addTeam,
  addTeamMember,
} from "../../server/records";
import { createChatServer } from "../../server/start";
import { Store } from "../../server/store";
import { createTestNetwork } from "../../server/test_network";

const SERVER_URL = "https://chat.test";
const NAMES = ["Ada", "Ben", "Cleo", "Dora", "Emil"];
const DEVICES = 3;
const LARGEST_CLOCK_ERROR_MS = 10 * 60_000;

/** A few more than an app loads at first, so that it doesn't have the oldest, which are a thread. */
const OLD_POSTS = 64;
const OLD_ANSWERS = 2;

/**
 * A team of which everybody is in all channels: two in which they write, and one public and one private to come to and
 * leave. Besides, the first of them are in a group, and two by two in a conversation.
 */
function createSmallStore(newId: () => string): Store {
  const store = new Store();
  store.newId = newId;
  const createAt = Date.now();
  const people = NAMES.map((firstName) => addPerson(store, { firstName, lastName: "Test", createAt }).id);
  const team = addTeam(store, "crew", "Crew", createAt);
  const channels = ["general", "deck", "lounge", "cabin"].map(
    (name) =>
      addChannel(store, {
        teamId: team.id,
        type: name === "cabin" ? "P" : "O",
        name,
        creatorId: "",
        createAt,
      }).id,
  );
  for (const id of people) {
    addTeamMember(store, team.id, id);
    for (const channelId of channels) {
      addChannelMember(store, channelId, id, createAt);
    }
  }
  const [first = "", second = "", third = ""] = people;
  addConversation(store, "G", [first, second, third], createAt);
  addConversation(store, "D", [first, second], createAt);
  addConversation(store, "D", [second, third], createAt);
  for (const channelId of channels.slice(0, 2)) {
    for (let index = 0; index < OLD_POSTS; index += 1) {
      const userId = people[index % people.length] ?? "";
      const [firstId = ""] = store.postsOfChannel(channelId);
      const rootId = index <= OLD_ANSWERS ? firstId : "";
      writePost(store, { channelId, userId, message: `Old ${index}`, rootId }, createAt);
    }
  }
  return store;
}

const LONGEST_WORK_MS = 10 * 60_000;

/** Lets time pass until the work is done. */
export async function finish(work: unknown): Promise<void> {
  let isDone = false;
  const done = Promise.resolve(work).finally(() => {
    isDone = true;
  });
  for (let time = 0; !isDone; time += 100) {
    if (time > LONGEST_WORK_MS) {
      throw new Error("This takes forever.");
    }
    await vi.advanceTimersByTimeAsync(100);
  }
  await done;
}

async function until(isDone: () => boolean): Promise<void> {
  while (!isDone()) {
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
}

type Storage = ReturnType<typeof createTestStorage>;
type Network = ReturnType<typeof createTestNetwork>;

interface Place {
  app: App;
  server: ChatServer;
  network: Network;
  /** By how many milliseconds the device's clock is fast. */
  clockError: number;
}

/** Somebody with a device on which others may have signed in before. */
async function sitDown({ app, server, network, clockError }: Place, firstUser: UserRecord) {
  const surroundings = { clockError, isHidden: false, tray: new Map() };
  /** Whether the list of messages is at its end. */
  let isAtEnd = true;
  const stopWatching = app.watchMessages((id) => isAtEnd && id === person.channelId);
  const here = <Result>(work: () => Result) => onDevice(surroundings, work);
  const openPage = (storage?: Storage) => {
    const device = app.createTestDevice(storage);
    return { device, store: app.createAppStore(device.facilities) };
  };
  let { device, store } = here(openPage);
  let user = firstUser;

  const getState = () => store.getState();
  const dispatch = ((dispatched: Operation<unknown>) => here(() => store.dispatch(dispatched))) as Dispatch;
  const connect = () => {
    // The user may have signed out since this was asked for.
    if (app.Vadivi4.getUrl()) {
      void dispatch(app.init("web", "", "", network.WebSocket));
    }
  };

  /** What the screens do from the start of the app to the first channel. */
  async function open(): Promise<void> {
    await finish(dispatch(app.loadMe()));
    const [teamId = ""] = server.store.teams.keys();
    dispatch({ type: "RECEIVED_SERVER_VERSION", data: server.version });
    dispatch({ type: "SELECT_TEAM", data: teamId });
    connect();
    void dispatch(app.openTeam(teamId));
    await finish(until(() => person.channelId !== ""));
  }

  async function signIn(next: UserRecord): Promise<void> {
    user = next;
    app.Vadivi4.setUrl(SERVER_URL);
    app.Vadivi4.setToken(server.sessions.open(user.id, "").token);
    await open();
  }

  const person = {
    app,
    dispatch,
    getState,
    connect,
    get name() {
      return user.first_name;
    },
    get userId() {
      return user.id;
    },
    get channelId() {
      return getState().entities.channels.currentChannelId;
    },
    /** The posts on screen, newest first, without those of which only a stub is left. */
    getPosts(): PostRecord[] {
      const ids = getPostIdsInChannel(getState(), person.channelId) ?? [];
      return ids.flatMap((id) => getPost(getState(), id) ?? []).filter((post) => post.state !== "DELETED");
    },
    getReactions: (postId: string): ReactionRecord[] =>
      Object.values(getState().entities.posts.reactions[postId] ?? {}),
    readStorage: () => device.storage.read(),
    setOnline: (isOnline: boolean) => here(() => device.setOnline(isOnline)),
    get isLooking() {
      return !surroundings.isHidden;
    },
    /** What follows is done by the screen. */
    lookAway(): void {
      surroundings.isHidden = true;
      dispatch(app.leaveCurrentChannel());
    },
    /** Of which channels the system shows a notification. */
    getNotifications: () => [...surroundings.tray.keys()],
    lookBack(): void {
      surroundings.isHidden = false;
      dispatch(app.readCurrentChannel());
    },
    get isAtEnd() {
      return isAtEnd;
    },
    scroll(toEnd: boolean): void {
      isAtEnd = toEnd;
      dispatch(app.readCurrentChannel());
    },

    goTo: (channelId: string) => finish(dispatch(app.handleSelectChannel(channelId))),
    async openThread(rootId: string): Promise<PostRecord[]> {
      await finish(dispatch(app.loadThreadIfNecessary(rootId)));
      return makeGetPostsForThread()(getState(), { rootId }).filter((post) => post.state !== "DELETED");
    },

    /** Ends the app from one moment to the next. */
    end(): void {
      device.close();
      void dispatch(app.close());
      app.Vadivi4.abortRequests();
      // In the test the old app would go on.
      dispatch({ type: "LOGOUT_SUCCESS" });
    },
    /** Starts it with what it has saved. */
    async start(): Promise<void> {
      ({ device, store } = here(() => openPage(device.storage)));
      await finish(store.restored);
      await open();
    },
    async restart(): Promise<void> {
      person.end();
      await person.start();
    },
    async signOut(): Promise<void> {
      await finish(dispatch(app.logout()));
      await finish(store.whenPurged());
      void dispatch(app.close());
      app.Vadivi4.endSession();
      await vi.advanceTimersByTimeAsync(1000);
    },
    signIn,
    async leave(): Promise<void> {
      stopWatching();
      await dispatch(app.close());
      app.Vadivi4.endSession();
    },
  };
  await finish(store.restored);
  await signIn(firstUser);
  return person;
}

export type Person = Awaited<ReturnType<typeof sitDown>>;

/** For tests: devices with an app of their own. */
export async function loadApps(count = DEVICES): Promise<App[]> {
  const apps: App[] = [];
  for (let device = 0; device < count; device += 1) {
    apps.push(await loadApp());
  }
  return apps;
}

interface Plan {
  trace?: (text: string) => void;
  /** Adds to what the server has from the beginning. */
  prepare?: (store: Store) => void;
  /** Who has the device, by their place among the people. */
  ownerOf?: (device: number) => number;
}

/** Unless told otherwise, the first and the last device belong to the same person. */
export async function createWorld(
  apps: App[],
  seed: number,
  { trace, prepare, ownerOf = (device) => device % (apps.length - 1) }: Plan = {},
) {
  vi.setSystemTime(new Date("2026-03-02T08:00:00Z"));
  const random = createRandom(seed);
  // The least pause before each retry.
  vi.spyOn(Math, "random").mockReturnValue(0);
  const store = createSmallStore(createIdSource(random));
  prepare?.(store);
  const server = createChatServer(SERVER_URL, store);
  const network = createTestNetwork(server, { random, trace });
  vi.stubGlobal("fetch", network.fetch);
  const people: Person[] = [];
  const users = [...server.store.users.values()];
  for (const [index, app] of apps.entries()) {
    const user = users[ownerOf(index)];
    const clockError = Math.round((random() - 0.5) * 2 * LARGEST_CLOCK_ERROR_MS);
    if (user) {
      people.push(await sitDown({ app, server, network, clockError }, user));
    }
  }
  return { random, server, network, people };
}
