/*
 * Plays random actions on several pages of one browser and checks that no page speaks for another
 * user than the one it shows. Each seed gets a server with two people and a browser whose storage,
 * cookie and notes the pages share, while every page has its own copy of the app's modules. Faults
 * are collected during the steps and again once everything has settled. Time is faked, so timers
 * only run when the test advances the clock.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import type { UserRecord } from "@/model/types/users";
import type { StoredCredentials } from "@/platform/storage/types/credential_store";
import type { NoteStore } from "@/platform/storage/types/note_store";
import type { Operation } from "@/state/types/actions";
import { createTestStorage } from "@/testing/test_storage";
import { createIdSource, createRandom, type Random } from "../../server/random";
import { addChannel, addChannelMember, addPerson, addTeam, addTeamMember } from "../../server/records";
import { createChatServer } from "../../server/start";
import { Store } from "../../server/store";
import { createTestNetwork } from "../../server/test_network";

/** `SEED=12` plays that one alone and tells what happens. */
const SEED = Number(process.env.SEED);
/**
 * Without SEED the number is NaN, which is falsy, so the seeds 1 to 30 are played, or 1 to SEEDS
 * if that is set.
 */
const SEEDS = SEED
  ? [SEED]
  : Array.from({ length: Number(process.env.SEEDS ?? 30) }, (_, index) => index + 1);
const STEPS = 16;
const LONGEST_PAUSE_MS = 1500;

/** Time enough to see that the page asks to sign in. */
const SHORTEST_REST_MS = 100;

const SERVER_URL = "https://chat.test";
const NAMES = ["Mara", "Tomas"];

const trace = (text: string) =>
  SEED && process.stdout.write(`${new Date().toISOString().slice(14, 23)} ${text}\n`);

const wait = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

/** What all pages of a browser share. Each step of the storage takes its time, now and then a lot of it. */
function createBrowser(random: Random) {
  const storage = createTestStorage();
  const kept = new Map<string, StoredCredentials>();
  const former = new Map<string, StoredCredentials>();
  const values = new Map<string, string>();

  // One step in five or so may wait up to 2 seconds before the work, the others up to 20 ms. The
  // work itself happens in one go, but its caller hears of it a little later, so another page can
  // see the change first.
  async function slowly<Result>(work: () => Result): Promise<Result> {
    await wait(random() * (random() < 0.2 ? 2000 : 20));
    const result = work();
    await wait(random() * 20);
    return result;
  }

  // Whatever was held moves to the former credentials, under its password, both on a removal and
  // when new credentials take its place.
  function replace(server: string, next?: StoredCredentials): void {
    const held = kept.get(server);
    if (held) {
      former.set(held.password, held);
    }
    if (next) {
      kept.set(server, next);
    } else {
      kept.delete(server);
    }
  }

  return {
    storage,
    cookie: "",
    credentialStore: {
      getInternetCredentials: (server: string) => slowly(() => kept.get(server)),
      setInternetCredentials: (server: string, credentials: StoredCredentials) =>
        slowly(() => replace(server, credentials)),
      removeInternetCredentials: (server: string) => slowly(() => replace(server)),
      getFormerCredentials: () => slowly(() => new Map(former)),
      forgetFormerCredentials: (_server: string, key: string) => slowly(() => former.delete(key)),
      getGenericCredentials: () => slowly(() => undefined),
      removeGenericCredentials: () => slowly(() => undefined),
    },
    keyValueStore: {
      get: (key: string) => slowly(() => values.get(key)),
      set: (key: string, value: string) => slowly(() => values.set(key, value)),
      remove: (key: string) => slowly(() => values.delete(key)),
    },
    /** The others hear of a note a moment later, and in turn. */
    hearLater(notes: NoteStore): NoteStore {
      let arrival = 0;
      const addListener: NoteStore["addListener"] = (listener) =>
        notes.addListener((...note) => {
          // No note overtakes the one before: if the first is due at 1040 and the second, told at
          // 1010 with a delay of 5, would be due at 1015, it is put off to 1040 too. Timers due at
          // the same moment fire in the order they were set.
          arrival = Math.max(arrival, Date.now() + random() * 50);
          setTimeout(() => listener(...note), arrival - Date.now());
        });
      return { ...notes, addListener };
    },
  };
}

type Browser = ReturnType<typeof createBrowser>;

function createServer(random: Random) {
  const store = new Store();
  store.newId = createIdSource(random);
  const createAt = Date.now();
  const people = NAMES.map((firstName) => addPerson(store, { firstName, lastName: "Test", createAt }));
  const team = addTeam(store, "crew", "Crew", createAt);
  const channel = addChannel(store, { teamId: team.id, name: "town-square", creatorId: "", createAt });
  for (const { id } of people) {
    addTeamMember(store, team.id, id);
    addChannelMember(store, channel.id, id, createAt);
  }
  return { people, channel, server: createChatServer(SERVER_URL, store) };
}

type World = ReturnType<typeof createServer> & { browser: Browser; random: Random };

vi.mock("@/platform/device/other_pages", () => ({
  tellOfUnsavedWork: () => {},
  haveOtherPagesUnsavedWork: async () => false,
  takeTurn: (_name: string, work: () => Promise<void>) => work(),
}));

vi.mock("@/platform/views/typing", () => ({ expectTyping: () => {} }));

async function loadPage(world: World, index: number) {
  const { browser, server, people, channel } = world;
  const { createTestDevice } = await import("@/testing/test_facilities");
  const device = createTestDevice(browser.storage);
  const notes = browser.hearLater(device.facilities.notes);
  let wake = () => {};
  // From here on imports yield fresh modules, so that each page has its own client, store and
  // navigator, as separate windows would. Unlike mock, doMock isn't hoisted: it can use this
  // page's values and affects only later imports.
  vi.resetModules();
  vi.doMock("@/platform/storage/credential_store", () => browser.credentialStore);
  vi.doMock("@/platform/storage/key_value_store", () => ({ keyValueStore: browser.keyValueStore }));
  vi.doMock("@/platform/storage/note_store", () => ({ notes }));
  vi.doMock("@/platform/device/app_state", () => ({
    getAppState: () => "active",
    addAppStateListener: (listener: (state: string) => void) => {
      wake = () => listener("active");
    },
  }));
  await import("@/client/transport");
  const { restClient } = await import("@/client/rest_client");
  const { Vadivi4 } = await import("@/client/vadivi4");
  const { createAppStore } = await import("@/shell/create_store");
  const { findSession, followSession } = await import("@/shell/session");
  const { Navigator, openScreens } = await import("@/components/navigator/navigator");
  const { alerts, closeAlerts } = await import("@/components/alert_host/alert");
  const { AppEventEmitter } = await import("@/model/app_event_emitter");
  const { ProcessFlags } = await import("@/client/process_flags");
  const { abandonLogin, handleSuccessfulLogin, loadMe, logout, signIn } = await import(
    "@/actions/session/session"
  );
  const { createPost } = await import("@/actions/posts/posts");
  const { keepForm } = await import("@/actions/session/left_forms");

  const store = createAppStore({ ...device.facilities, notes });
  const getUserId = () => store.getState().entities.users.currentUserId;
  const ask = restClient.doFetchWithResponse;
  // Compares the user in the state with the owner of the token that the request goes out with: the
  // page's own, or else the shared cookie. If the state holds Mara but the token is Tomas's, or
  // nobody's, that is a fault, yet the request is still sent.
  restClient.doFetchWithResponse = ((url, options) => {
    const token = restClient.token || browser.cookie;
    const owner = owners.get(token);
    if (getUserId() && owner !== getUserId()) {
      trace(`! ${index} of ${nameOf(getUserId())} asks as ${nameOf(owner)}: ${url}`);
      faults.push(`a page of ${nameOf(getUserId())} asks as ${nameOf(owner)}: ${options.method} ${url}`);
    }
    return ask.call(restClient, url, options);
  }) as typeof ask;
  const nameOf = (id = "") => people.find((person) => person.id === id)?.first_name ?? "nobody";

  const openChannel = () => {
    void Navigator.resetTo({ screen: "Channel" });
    if (!Vadivi4.getToken()) {
      AppEventEmitter.emit("NAVIGATION_RESET");
    }
  };
  function launchEntry(): void {
    if (Vadivi4.getToken()) {
      void store.dispatch(loadMe());
      openChannel();
    } else {
      void Navigator.resetTo({ screen: "SelectServer", passProps: { allowOtherServers: false } });
    }
    // Until this is set, followSession leaves the first screen to the start of the app when a
    // session ends.
    ProcessFlags.appStarted = true;
  }

  let form: Form | undefined;
  AppEventEmitter.on(
    "save_forms",
    () => form && store.dispatch(keepForm({ title: "", written: form.written })),
  );
  openScreens.subscribe(() => {
    // A form lives only as long as the channel is on top; what hasn't been saved by then goes with
    // it.
    form = page.screen === "Channel" ? form : undefined;
  });

  let isFinishing = false;
  const page = {
    get shown() {
      return openScreens.get().at(-1)?.name === "Channel" ? nameOf(getUserId()) : "nobody";
    },
    get screen() {
      return openScreens.get().at(-1)?.name;
    },
    get isReplaced() {
      return alerts.get().length > 0;
    },
    wake: (): unknown => wake(),
    // isFinishing covers the rest of a login after signIn has returned, while the sign-in screen
    // may still show.
    get isAsking() {
      const { status } = store.getState().requests.users.login;
      return page.screen === "SelectServer" && status !== "started" && !isFinishing;
    },
    signIn: async (): Promise<void> => {
      const person = people[Math.floor(world.random() * people.length)] as UserRecord;
      trace(`  as ${person.first_name}`);
      closeAlerts();
      before = "";
      Vadivi4.setUrl(SERVER_URL);
      const { data } = await store.dispatch(
        signIn(async () => {
          // Taken before the pause, so that it is this attempt's signal that is looked at
          // afterwards. An attempt given up meanwhile throws before it opens a session or changes
          // the cookie.
          const { sessionSignal } = restClient;
          await wait(300);
          if (sessionSignal.aborted) {
            throw new Error("The login has been given up.");
          }
          const { token } = server.sessions.open(person.id, "");
          owners.set(token, person.id);
          leavers.delete(person.id);
          browser.cookie = token;
          Vadivi4.setToken(token);
          return person;
        }),
      );
      // The screen may have changed during the login; then this page must not open the channel.
      if (data && page.screen === "SelectServer") {
        isFinishing = true;
        await store.dispatch(handleSuccessfulLogin());
        isFinishing = false;
        openChannel();
      }
    },
    signOut: () => {
      departures += 1;
      leavers.add(getUserId());
      // Signing out on one page releases that user's forms on all of them: the final check no
      // longer asks for them.
      for (const each of forms) {
        each.isDropped ||= each.userId === getUserId();
      }
      return store.dispatch(logout());
    },
    ask: () => store.dispatch(loadMe()),
    write: () =>
      store.dispatch(
        createPost({ channel_id: channel.id, message: `by ${page.shown}` }) as Operation<unknown>,
      ),
    fillIn: () => {
      if (!form) {
        // The number tells the forms apart. A page may still show somebody who has signed out
        // elsewhere, and a form begun there needn't be kept either.
        form = { userId: getUserId(), written: `Form ${forms.length}`, isDropped: leavers.has(getUserId()) };
        forms.push(form);
      }
    },
    get form() {
      return form;
    },
    close(): void {
      device.close();
      Vadivi4.endSession();
      // Requests made after closing stay pending for ever, so that no answer stirs the page during
      // the next seed.
      restClient.doFetchWithResponse = () => new Promise(() => {});
    },
  };
  /** Whom this page has shown last, unless somebody has signed out since, or the page has asked to sign in. */
  let before = "";
  let knownDepartures = 0;
  // Notes a page that passes straight from one person to another. Mara, then 50 ms of the sign-in,
  // then Tomas is a fault. After 100 ms on the sign-in, an alert while nobody is shown, or a
  // sign-out on any page, the name in before is cleared and Tomas may follow.
  const follow = () => {
    const { shown, screen } = page;
    trace(`      ${index} shows ${shown} on ${screen}, and speaks for ${nameOf(Vadivi4.userId)}`);
    if (departures > knownDepartures) {
      knownDepartures = departures;
      before = "";
    }
    if (shown !== "nobody") {
      if (before && before !== shown) {
        faults.push(`a page of ${before} goes on as ${shown}`);
      }
      before = shown;
    } else if (page.isReplaced) {
      before = "";
    } else if (screen === "SelectServer") {
      setTimeout(() => {
        before = page.screen === screen ? "" : before;
      }, SHORTEST_REST_MS);
    }
  };
  let last = "";
  store.subscribe(() => {
    if (page.shown !== last) {
      last = page.shown;
      follow();
    }
  });
  openScreens.subscribe(follow);
  alerts.subscribe(follow);
  openScreens.subscribe(() => {
    if (page.screen !== "SelectServer" && store.getState().requests.users.login.status === "started") {
      store.dispatch(abandonLogin());
    }
  });
  // Listening starts before the session is looked up, so that a change during the start isn't
  // missed. The lookup isn't awaited, because the slow storage only answers once the test advances
  // the clock.
  followSession(store, { launchEntry, reportDevice: () => {} });
  void findSession(store).then(launchEntry);
  return page;
}

/** Somebody has begun to fill it in. */
interface Form {
  userId: string;
  written: string;
  /** Its writer has signed out. */
  isDropped: boolean;
}

type Page = Awaited<ReturnType<typeof loadPage>>;

let faults: string[] = [];
let departures = 0;
let owners = new Map<string, string>();
let forms: Form[] = [];
let leavers = new Set<string>();

beforeAll(() => {
  vi.useFakeTimers();
});
afterAll(() => {
  vi.useRealTimers();
});

test.each(SEEDS)("each page speaks for whom it shows, whatever happens on the others (%i)", async (seed) => {
  faults = [];
  departures = 0;
  owners = new Map();
  forms = [];
  leavers = new Set();
  const random = createRandom(seed);
  const world = { ...createServer(random), random, browser: createBrowser(random) };
  const { server, people, browser } = world;
  const network = createTestNetwork(server, { random });
  vi.stubGlobal("fetch", async (url: string, init: RequestInit = {}) => {
    const headers = new Headers(init.headers);
    // Plays the browser's part: a request without a token of its own carries the cookie, and the
    // answer to a logout sent with credentials clears it.
    if (!headers.has("Authorization")) {
      headers.set("Authorization", `BEARER ${browser.cookie}`);
    }
    const response = await network.fetch(url, { ...init, headers });
    if (url.endsWith("/logout") && init.credentials === "include") {
      browser.cookie = "";
    }
    return response;
  });
  // Gives undefined for an empty list, whatever its type says; expire checks for that when no
  // session is open.
  const pick = <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)] as Item;
  const expire = () => {
    const session = pick(people.flatMap(({ id }) => server.sessions.ofUser(id)));
    if (session) {
      server.sessions.close(session);
    }
  };
  // One after the other, because module resets and mocks apply to the whole test file: loaded at
  // once, the pages would mix up their modules.
  const pages: Page[] = [await loadPage(world, 0), await loadPage(world, 1), await loadPage(world, 2)];

  for (let step = 0; step < STEPS; step += 1) {
    const page = pick(pages);
    // Waking and expiry can happen at any time. With signIn listed twice, a page that asks has an
    // even chance of signing in; one that shows a user picks among six actions.
    const possible = [page.wake, expire];
    if (page.isAsking) {
      possible.push(page.signIn, page.signIn);
    } else if (page.shown !== "nobody") {
      possible.push(page.signOut, page.write, page.ask, page.fillIn);
    }
    const take = pick(possible);
    trace(`${pages.indexOf(page)} (${page.shown}) ${take.name}`);
    // Not awaited, as it may need the clock to move on. The next step can thus begin while this
    // one is under way, above all after the short pauses of up to 100 ms.
    void take();
    await vi.advanceTimersByTimeAsync(random() < 0.5 ? random() * 100 : random() * LONGEST_PAUSE_MS);
  }
  // Lets everything under way finish. A page whose session expired unnoticed can then learn of it
  // from its request, and has another minute to act on it.
  await vi.advanceTimersByTimeAsync(60_000);
  for (const page of pages) {
    if (page.shown !== "nobody") {
      void page.ask();
    }
  }
  await vi.advanceTimersByTimeAsync(60_000);

  // A page opened last starts from what the browser has kept, so its user is the measure: the
  // others must show the same, unless an alert is up.
  pages.push(await loadPage(world, 3));
  await vi.advanceTimersByTimeAsync(10_000);
  const user = pages.at(-1)?.shown;
  for (const [index, page] of pages.entries()) {
    if (page.shown !== user && !page.isReplaced) {
      faults.push(`page ${index} shows ${page.shown} on ${page.screen}, but ${user} is signed in`);
    }
  }
  for (const { message, user_id } of server.store.posts.values()) {
    const writer = people.find(({ id }) => id === user_id)?.first_name;
    if (message.startsWith("by") && message !== `by ${writer}`) {
      faults.push(`${writer} has written "${message}"`);
    }
  }
  const kept = browser.storage.read();
  for (const form of forms) {
    const isThere = kept.includes(form.written) || pages.some((page) => page.form === form);
    if (!form.isDropped && !isThere) {
      faults.push(`"${form.written}" is lost`);
    }
  }
  // Closing comes before the check, so that a failed seed leaves no page or timer behind for the
  // next.
  for (const page of pages) {
    page.close();
  }
  vi.clearAllTimers();
  expect(faults).toEqual([]);
});
