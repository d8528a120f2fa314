/*
 * Plays random series of deeds on the app, then restarts it and checks that nothing was lost or
 * doubled. For a seed, makeSteps draws 30 steps, and play carries them out on a World that holds
 * the shared storage, the open pages and a model of what the user wrote, with a mocked createPost
 * as the server. Deeds that write change the stores and this model together. expectWritten
 * compares the two after a restart, and look compares the state before and after the last one. If
 * a seed fails, shorten plays it again with fewer steps to name those that matter.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { postDeleted, receivedNewPost, receivedPost } from "@/actions/posts/post_records";
import { createPost, deletePost, removePost } from "@/actions/posts/posts";
import { Vadivi4 } from "@/client/vadivi4";
import type { PostRecord } from "@/model/types/posts";
import { createAppStore } from "@/shell/create_store";
import { keepRecent } from "@/shell/middleware/message_retention";
import { undoQueuedDeletions } from "@/shell/persistence/queued_deletions";
import { selectSaved } from "@/shell/persistence/saved_copy";
import {
  buildChannel,
  buildChannelMember,
  buildPost,
  buildTeam,
  buildTeamMember,
  buildUser,
  keyById,
} from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { createTestDevice } from "@/testing/test_facilities";
import { createTestStorage } from "@/testing/test_storage";
import { createRandom } from "../../../server/random";

/** `SEED=12` plays that one alone, and finds the fewest of its steps that fail. */
const SEED = Number(process.env.SEED);
const SEEDS = SEED
  ? [SEED]
  : Array.from({ length: Number(process.env.SEEDS ?? 150) }, (_, index) => index + 1);
const STEPS_PER_SEED = 30;
const SLOWEST_ANSWER_MS = 3000;

const CHANNELS = ["town", "cabin", "deck"];

interface Page {
  device: ReturnType<typeof createTestDevice>;
  store: ReturnType<typeof createAppStore>;
}

/** One user with one or two open pages, of which the first is the one in sight. */
interface World {
  /**
   * Each page's device is made on this one storage, so what is saved there outlasts the page.
   */
  storage: ReturnType<typeof createTestStorage>;
  pages: Page[];
  /**
   * A count that goes up by 10 and gives texts and ids their number, so that no two messages of
   * the user share a text.
   */
  time: number;
  /** By channel, what stands in its text box. */
  drafts: Record<string, string>;
  /** Each message of the user, and whether they have deleted it before it was sent. */
  written: Map<string, "kept" | "deleted">;
  /** What the server makes of a message, by its text. */
  fates: Map<string, { page: Page; delay: number; isLost: boolean; isAnswered: boolean }>;
  /** What the server has of the user. */
  sent: PostRecord[];
}

/** Two numbers from 0 to 1 decide what exactly is done. */
type Deed = (world: World, first: number, second: number) => unknown;

/**
 * With three channels, 0.5 gives index 1, "cabin". An empty list gives undefined, so a deed that
 * needs a post has to check for it.
 */
const pick = <Item>(items: readonly Item[], at: number) => items[Math.floor(at * items.length)];
const pickChannel = (at: number) => pick(CHANNELS, at) ?? "";

function getFront({ pages: [page] }: World): Page {
  return page ?? expect.fail("No page is open");
}
const getState = (world: World) => getFront(world).store.getState();
const getPosts = (world: World) => Object.values(getState(world).entities.posts.posts);
/** Others have it, too. */
const isShared = ({ id, pending_post_id }: PostRecord) => id !== pending_post_id;
/**
 * Ann is not the user, who is "me". Changes touch her posts alone, since expectWritten finds the
 * user's messages by their exact text.
 */
const getPostsOfAnn = (world: World) => getPosts(world).filter(({ user_id }) => user_id === "ann");

/** An event from the server reaches all pages. */
function tell({ pages }: World, ...records: ActionRecord[]): void {
  for (const { store } of pages) {
    records.forEach((record) => void store.dispatch(record));
  }
}

const tick = () => vi.advanceTimersByTimeAsync(0);
/** Until all is sent and saved. */
const rest = () => vi.advanceTimersByTimeAsync(STEPS_PER_SEED * 2 * SLOWEST_ANSWER_MS + 5000);

async function openPage(world: World): Promise<void> {
  for (const page of world.pages) {
    page.device.hide();
  }
  await tick();
  const device = createTestDevice(world.storage);
  const store = createAppStore(device.facilities);
  world.pages.unshift({ device, store });
  await store.restored;
  await tick();
}

function closePage(world: World, index: number): void {
  // Once it is off the list, a page gets no more events from tell, and the mocked server no longer
  // answers it.
  const [page] = world.pages.splice(index, 1);
  page?.device.close();
}

function nextPost(world: World, channel_id: string): PostRecord {
  world.time += 10;
  const id = `post ${world.time}`;
  return buildPost({
    id,
    channel_id,
    user_id: "ann",
    create_at: world.time,
    update_at: world.time,
    message: id,
  });
}

const deeds: Record<string, Deed> = {
  receive: (world, at) => tell(world, receivedNewPost(nextPost(world, pickChannel(at)))),
  load(world, at) {
    const channelId = pickChannel(at);
    const posts = [nextPost(world, channelId), nextPost(world, channelId)].reverse();
    const data = { order: posts.map(({ id }) => id), posts: keyById(...posts) };
    const { dispatch } = getFront(world).store;
    dispatch({ type: "RECEIVED_POSTS", data });
    dispatch({ type: "RECEIVED_POSTS_IN_CHANNEL", channelId, data, recent: true });
  },
  change(world, at) {
    const post = pick(getPostsOfAnn(world), at);
    world.time += 10;
    if (post) {
      tell(world, receivedPost({ ...post, message: `${post.message}, changed`, update_at: world.time }));
    }
  },
  lose(world, at) {
    const post = pick(getPostsOfAnn(world), at);
    tell(world, ...(post ? [postDeleted(post)] : []));
  },
  react(world, at, isGone) {
    const post = pick(getPosts(world).filter(isShared), at);
    const type = isGone < 0.4 ? "REACTION_DELETED" : "RECEIVED_REACTION";
    const data = { user_id: "ann", post_id: post?.id ?? "", emoji_name: "tada", create_at: 1 };
    tell(world, ...(post ? [{ type, data } as const] : []));
  },
  leave: (world, at) =>
    tell(world, {
      type: "LEAVE_CHANNEL",
      data: { ...buildChannel({ id: pickChannel(at), team_id: "crew" }), user_id: "me" },
    }),
  join: (world, at) =>
    tell(
      world,
      { type: "RECEIVED_CHANNEL", data: buildChannel({ id: pickChannel(at), team_id: "crew" }) },
      {
        type: "RECEIVED_MY_CHANNEL_MEMBER",
        data: buildChannelMember({ channel_id: pickChannel(at), user_id: "me" }),
      },
    ),
  prefer(world, at, isGone) {
    const preference = { user_id: "me", category: "flagged_post", name: pickChannel(at), value: "true" };
    const type = isGone < 0.4 ? "DELETED_PREFERENCES" : "RECEIVED_PREFERENCES";
    tell(world, { type, data: [preference] });
  },
  meet: (world, at) =>
    tell(world, {
      type: "RECEIVED_PROFILES_LIST_IN_CHANNEL",
      id: pickChannel(at),
      data: [buildUser({ id: "ann" })],
    }),
  part: (world, at) =>
    tell(world, { type: "RECEIVED_PROFILE_NOT_IN_CHANNEL", data: { id: pickChannel(at), user_id: "ann" } }),
  visit(world, at) {
    const channelId = pickChannel(at);
    const { dispatch } = getFront(world).store;
    dispatch({ type: "SELECT_TEAM", data: "crew" });
    dispatch({ type: "SET_LAST_CHANNEL_FOR_TEAM", teamId: "crew", channelId });
    dispatch({ type: "SELECT_CHANNEL", data: channelId });
  },
  remove(world, at) {
    const post = pick(getPosts(world).filter(isShared), at);
    // Goes offline first, as createPost is the only client call that is mocked here. No deed sets
    // the page online again.
    getFront(world).device.setOnline(false);
    void (post && getFront(world).store.dispatch(deletePost(post)));
  },

  draft(world, at, text) {
    const channelId = pickChannel(at);
    const draft = pick(["", "One", "One two"], text) ?? "";
    // An empty text is kept here too, so a draft that was cleared must not come back after a
    // restart.
    world.drafts = { ...world.drafts, [channelId]: draft };
    getFront(world).store.dispatch({ type: "POST_DRAFT_CHANGED", channelId, draft });
  },
  send(world, at, fate) {
    world.time += 10;
    const message = `message ${world.time}`;
    // Two of five cases go well. In the others the message arrives but its answer doesn't, or it
    // is lost with an error, or it is lost in silence. hurry relies on this order: 0.7 gives index
    // 3, a loss with an error.
    const [isLost, isAnswered] =
      pick(
        [
          [false, true],
          [false, true],
          [false, false],
          [true, true],
          [true, false],
        ],
        fate,
      ) ?? [];
    // Set before the message is dispatched, because the mocked createPost looks up its fate by
    // text and fails without one.
    world.fates.set(message, {
      page: getFront(world),
      delay: SLOWEST_ANSWER_MS * at,
      isLost: isLost === true,
      isAnswered: isAnswered === true,
    });
    world.written.set(message, "kept");
    void getFront(world).store.dispatch(createPost({ channel_id: pickChannel(at), message }));
  },
  retry(world, at) {
    const failed = pick(
      getPosts(world).filter((post) => post.failed),
      at,
    );
    if (failed) {
      world.fates.set(failed.message, {
        page: getFront(world),
        delay: SLOWEST_ANSWER_MS * at,
        isLost: false,
        isAnswered: true,
      });
      void getFront(world).store.dispatch(createPost(failed));
    }
  },
  giveUp(world, at) {
    const failed = pick(
      getPosts(world).filter((post) => post.failed),
      at,
    );
    if (failed) {
      world.written.set(failed.message, "deleted");
      getFront(world).store.dispatch(removePost(failed));
    }
  },
  /** Deals with what has failed while the next message is on its way. */
  async hurry(world, at, choice) {
    const [lost, answered] = [0.7, 0];
    await deeds.send?.(world, at, lost);
    await vi.advanceTimersByTimeAsync(1);
    await deeds.send?.(world, 1 - at, answered);
    // With at 0.5 and nothing else queued, the first message fails after 1500 ms and the second
    // goes out. At 1501 ms the failed one is then retried or given up while the second is under
    // way.
    await vi.advanceTimersByTimeAsync(SLOWEST_ANSWER_MS * at);
    await (choice < 0.5 ? deeds.retry : deeds.giveUp)?.(world, 0, 0);
  },

  wait: (_world, time) => vi.advanceTimersByTimeAsync(1500 * time),
  async fillDisk(world, at) {
    const { savedChanges } = getFront(world).device.facilities;
    const writing = vi
      .spyOn(savedChanges, at < 0.5 ? "append" : "replace")
      .mockRejectedValue(new Error("Full"));
    await vi.advanceTimersByTimeAsync(1500 * at);
    writing.mockRestore();
  },
  openTab: (world) => (world.pages.length < 2 ? openPage(world) : undefined),
  async switchTab(world) {
    getFront(world).device.hide();
    world.pages.reverse();
    getFront(world).device.show();
  },
  async closeTab(world, at) {
    if (world.pages.length > 1) {
      const index = at < 0.5 ? 0 : 1;
      // A tab that is closed is hidden first, while restart closes pages without that, as in a
      // crash.
      world.pages[index]?.device.hide();
      closePage(world, index);
      getFront(world).device.show();
      // Tells the page that remains that the other has gone, so it can go on with that one's
      // unfinished work.
      getFront(world).device.receive("left");
      await tick();
    }
  },
  crash: restart,
};

async function restart(world: World): Promise<void> {
  while (world.pages.length > 0) {
    closePage(world, 0);
  }
  await openPage(world);
  expectWritten(world);
}

/** What people wrote is there once, whoever has it. */
function expectWritten(world: World): void {
  const { drafts } = getState(world).views.channel;
  for (const [channelId, draft] of Object.entries(world.drafts)) {
    expect(drafts[channelId]?.draft ?? "", `the draft for ${channelId}`).toBe(draft);
  }
  // The page first gets what the server has. A message that arrived without its answer being heard
  // must then replace the copy kept here, or it would count twice.
  getFront(world).store.dispatch({
    type: "RECEIVED_POSTS",
    data: { order: [], posts: keyById(...world.sent) },
  });
  const messages = getPosts(world).map(({ message }) => message);
  for (const [message, state] of world.written) {
    const isSent = world.sent.some((post) => post.message === message);
    const count = messages.filter((other) => other === message).length;
    // A message that was given up still counts once if the server had it already, since giving up
    // removes the failed copy alone.
    expect(count, message).toBe(state === "kept" || isSent ? 1 : 0);
  }
}

/** What a start goes on with. */
const look = (state: StoreState) => selectSaved(keepRecent(undoQueuedDeletions(state)));

async function play(steps: readonly Step[]): Promise<void> {
  const world: World = {
    storage: createTestStorage(),
    pages: [],
    time: 1000,
    drafts: {},
    written: new Map(),
    fates: new Map(),
    sent: [],
  };
  vi.spyOn(Vadivi4, "createPost").mockImplementation(async (post) => {
    // A promise that doesn't settle: the page hears neither a result nor an error.
    const silence = new Promise<never>(() => {});
    const { page, delay, isLost, isAnswered } = world.fates.get(post.message ?? "") ?? expect.fail();
    if (!world.pages.includes(page)) {
      return silence;
    }
    await new Promise((resolve) => setTimeout(resolve, delay));
    // Asked again after the delay, as the page may have closed meanwhile. A message that isn't
    // lost is still stored then, and only the answer is dropped.
    const isHeard = isAnswered && world.pages.includes(page);
    if (isLost) {
      return isHeard ? Promise.reject(new Error("No connection")) : silence;
    }
    // Sent again, a message keeps its pending id, by which the server knows it.
    const known = world.sent.find((sent) => sent.pending_post_id === post.pending_post_id);
    if (known) {
      return isHeard ? known : silence;
    }
    world.time += 10;
    const sent = buildPost({
      ...post,
      id: `sent ${world.time}`,
      create_at: world.time,
      update_at: world.time,
    });
    world.sent.push(sent);
    // The event goes to the open pages before the answer, so the sender gets the same post twice
    // and must show it once.
    tell(world, receivedNewPost(sent));
    return isHeard ? sent : silence;
  });
  await openPage(world);
  tell(
    world,
    { type: "RECEIVED_ME", data: buildUser({ id: "me" }) },
    { type: "RECEIVED_TEAMS_LIST", data: [buildTeam({ id: "crew" })] },
    { type: "RECEIVED_MY_TEAM_MEMBERS", data: [buildTeamMember({ team_id: "crew", user_id: "me" })] },
    { type: "RECEIVED_CHANNELS", data: CHANNELS.map((id) => buildChannel({ id, team_id: "crew" })) },
    {
      type: "RECEIVED_MY_CHANNEL_MEMBERS",
      data: CHANNELS.map((channel_id) => buildChannelMember({ channel_id, user_id: "me" })),
    },
  );
  // Gives the start time to be saved, so that even a crash as the first step finds a signed-in
  // user.
  await rest();
  for (const [name, first, second] of steps) {
    await deeds[name]?.(world, first, second);
    // 1 ms lets a step begin, while answers take up to 3000, so the next step may meet sends and
    // saves still under way.
    await vi.advanceTimersByTimeAsync(1);
  }
  // Of several pages the next start follows the one that went somewhere last.
  for (const place of [0.9, 0]) {
    // 0.9 leads to "deck" and 0 to "town", so the second visit is a real change of channel
    // wherever the page was.
    await deeds.visit?.(world, place, 0);
    await rest();
  }
  const before = look(getState(world));
  await restart(world);
  expect(look(getState(world)), "what was known").toEqual(before);
}

type Step = [name: string, first: number, second: number];

function makeSteps(seed: number): Step[] {
  const random = createRandom(seed);
  // The names are drawn by their place in deeds, so adding or moving a deed changes what a given
  // seed plays.
  return Array.from({ length: STEPS_PER_SEED }, () => [
    pick(Object.keys(deeds), random()) ?? "",
    random(),
    random(),
  ]);
}

async function findFault(steps: readonly Step[]): Promise<unknown> {
  try {
    await play(steps);
    return undefined;
  } catch (error) {
    return error;
  } finally {
    // Mocks and timers outlive a run, and an answer still waiting would otherwise reach into the
    // next one.
    vi.restoreAllMocks();
    vi.clearAllTimers();
  }
}

/** Leaves out each step without which it fails as well. */
async function shorten(steps: readonly Step[]): Promise<readonly Step[]> {
  let shortest = steps;
  for (const step of steps) {
    // Compares by identity, so of two like steps just one goes. A step stays out if the rest still
    // fails, and later tries build on that shorter list.
    const fewer = shortest.filter((other) => other !== step);
    shortest = (await findFault(fewer)) ? fewer : shortest;
  }
  return shortest;
}

beforeAll(() => {
  // Without the checks that the state container makes for developers.
  vi.stubEnv("NODE_ENV", "production");
  vi.useFakeTimers({ now: 1_700_000_000_000 });
});
afterAll(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

test("whatever ends the app, what people wrote is there once, and what it knew is as it was", async () => {
  for (const seed of SEEDS) {
    const steps = makeSteps(seed);
    if (await findFault(steps)) {
      const fewest = await shorten(steps);
      // Plays the shortened series once more, as its error is the one that fits the steps named in
      // the message.
      const cause = await findFault(fewest);
      throw new Error(`Seed ${seed}: ${fewest.map(([name]) => name).join(", ")}`, { cause });
    }
  }
}, 600_000);
