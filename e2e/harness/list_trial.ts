import { createRandom, type Random } from "../../server/random";
import { ROW_HEIGHT } from "../../src/platform/views/reading_place";
import type { BoxRow, Content, Glimpse, Sight } from "./reading_list";

/**
 * Random steps in front of a list of messages. It is compared with a list in which everything is drawn: whatever
 * happens, the reader sees what they would see there.
 */
const STEPS = 12;
const SHRINKING_MS = 40_000;

/** What two pixels more or less are, nobody sees. */
const SLACK = 2;
/** So near to the end the list may take the reader along, or leave them where they are. */
const NEAR_END = 90;

/** What somebody does in front of a browser's window. */
export interface Hands {
  /** Opens the page of the list, in a window of that size. */
  open(page: Case): Promise<unknown>;
  /** Runs a function in the page, and waits for what it promises. */
  run<Values extends unknown[], Result>(
    work: (...values: Values) => Result,
    ...values: Values
  ): Promise<Awaited<Result>>;
  press(key: string): Promise<unknown>;
  /** Back with less than none. */
  turnWheel(notches: number): Promise<unknown>;
  /** How far one notch leads, in pixels, where that is certain. */
  notch?: number;
  drag?(x: number, from: number, to: number, steps: number): Promise<unknown>;
  resize?(height: number): Promise<unknown>;
}

interface Step {
  /** Tells the rows that it adds from those of others, also once steps before it have been left out. */
  key: number;
  kind: keyof typeof KINDS;
  /** Where and how much, from 0 to 1. */
  at: number;
  size: number;
}

export interface Case {
  seed: number;
  rows: number;
  beginning: number;
  width: number;
  height: number;
  hasMotion: boolean;
  hasScrollbar: boolean;
  steps: Step[];
}

const pick = <T>(random: Random, values: readonly T[]): T =>
  values[Math.floor(random() * values.length)] as T;

function makeCase({ drag, resize }: Hands, seed: number): Case {
  const random = createRandom(seed);
  const isPossible = { dragScrollbar: drag, resize } as Partial<Record<Step["kind"], unknown>>;
  const kinds = (Object.keys(KINDS) as Step["kind"][]).filter(
    (kind) => !(kind in isPossible && !isPossible[kind]) && !process.env.WITHOUT?.includes(kind),
  );
  return {
    seed,
    rows: Math.ceil(pick(random, [5, 12, 30, 200]) * random()),
    beginning: pick(random, [MORE, MORE, 120, 400]),
    width: 390,
    height: 300 + Math.round(random() * 700),
    hasMotion: random() < 0.5,
    hasScrollbar: random() < 0.5,
    steps: Array.from({ length: STEPS }, (_, key) => ({
      key: key + 1,
      kind: pick(random, kinds),
      at: random(),
      size: random(),
    })),
  };
}

function makeRows(seed: number, key: number, count: number): BoxRow[] {
  const random = createRandom(seed * 1000 + key);
  // In some conversations nobody says more than a word.
  const isShort = seed % 4 === 0;
  return Array.from({ length: count }, (_, place) => ({
    id: `${key}.${place}`,
    height: Math.round(20 + random() * (isShort ? 10 : random() < 0.2 ? 880 : 130)),
    late: random() < 0.1 ? Math.round(random() * 300) : 0,
  }));
}

/** What stands above the first row while there are older ones is so high. */
const MORE = 60;
const LINE: BoxRow = { id: "line", height: 28, late: 0 };

interface Scene {
  hands: Hands;
  seed: number;
  content: Content;
  before: Sight;
}

/** What was asked for: a way of the text, a place in the list, or nothing at all. */
interface Wish {
  text: string;
  /** Where the text goes, and how far. */
  way?: "up" | "down";
  least?: number;
  most?: number;
  goal?: "start" | "end" | string;
  /** So much the scrollbar says at least to be above the goal. */
  above?: number;
}

const show = async (scene: Scene, content: Content) => {
  scene.content = content;
  await scene.hands.run((next) => window.list.show(next), content);
};
const open = async (scene: Scene, openingRow?: number) => {
  await scene.hands.run((content) => window.list.open(content), { ...scene.content, openingRow });
};
const goalAt = ({ content: { rows } }: Scene, index: number): Partial<Wish> => ({
  goal: rows[index]?.id,
  // Rows may have shrunk since.
  above: rows.slice(0, index).reduce((sum, { height }) => sum + Math.min(height, ROW_HEIGHT), 0) / 2,
});
const chooseRow = ({ content }: Scene, at: number) => 1 + Math.floor(at * (content.rows.length - 1));
/** One that is in sight or not far from it. */
const chooseNear = ({ content: { rows }, before }: Scene, at: number) => {
  const first = rows.findIndex(({ id }) => id === before.seen[0]);
  return Math.min(Math.max(first + Math.round((at - 0.4) * (before.seen.length + 6)), 1), rows.length - 1);
};
const press = async ({ hands }: Scene, key: string) => {
  await hands.run(() => window.list.focus());
  await hands.press(key);
};
const goBy = (way: number, least = Math.abs(way)): Partial<Wish> => ({
  way: way < 0 ? "up" : "down",
  least,
  most: Math.abs(way),
});
const turn = async ({ hands }: Scene, notches: number): Promise<Wish> => {
  const { scrollTop, scrollHeight, clientHeight } = await hands.run(() => window.list.scrollbar());
  await hands.turnWheel(notches);
  const text = `turn the wheel by ${notches}`;
  if (!hands.notch) {
    return { text, way: notches < 0 ? "down" : "up" };
  }
  const far = Math.abs(notches) * hands.notch;
  // While a list opens, there is little below what is in sight.
  const least = notches < 0 ? far : Math.min(far, scrollHeight - clientHeight - scrollTop);
  return { text, ...goBy(-notches * hands.notch, least) };
};

/** Everything that can happen; each says what it did and what the reader may expect of it. */
const KINDS = {
  openAtEnd: async (scene: Scene): Promise<Wish> => {
    await open(scene);
    return { text: "open at the newest row", goal: "end" };
  },
  openAtRow: async (scene: Scene, { at }: Step): Promise<Wish> => {
    const index = chooseRow(scene, at);
    await open(scene, index);
    return { text: `open at row ${index}`, ...goalAt(scene, index) };
  },
  goToRow: async (scene: Scene, { at }: Step): Promise<Wish> => {
    const index = chooseRow(scene, at);
    await scene.hands.run((row) => window.list.goToRow(row), index);
    return { text: `go to row ${index}`, ...goalAt(scene, index) };
  },
  addNewer: async (scene: Scene, { key, size }: Step): Promise<Wish> => {
    const rows = makeRows(scene.seed, key, 1 + Math.floor(size ** 3 * 12));
    await show(scene, { ...scene.content, rows: [...scene.content.rows, ...rows] });
    return { text: `add at the end rows of ${rows.map(({ height }) => height).join(", ")} px` };
  },
  addOlder: async (scene: Scene, { key, size }: Step): Promise<Wish> => {
    if (scene.content.beginning !== MORE) {
      return { text: "find no older rows" };
    }
    const rows = makeRows(scene.seed, key, 1 + Math.floor(size ** 2 * 60));
    const [line = LINE, ...others] = scene.content.rows;
    await show(scene, { ...scene.content, rows: [line, ...rows, ...others] });
    return { text: `add ${rows.length} older rows above` };
  },
  showBeginning: async (scene: Scene, { size }: Step): Promise<Wish> => {
    const beginning = Math.round(100 + size * 400);
    await show(scene, { ...scene.content, beginning });
    return { text: `let the beginning be ${beginning} px high` };
  },
  grow: async (scene: Scene, { at, size }: Step): Promise<Wish> => {
    const index = chooseNear(scene, at);
    const by = Math.round((size - 0.3) * 600);
    const id = scene.content.rows[index]?.id ?? "";
    await scene.hands.run(([row, height]) => window.list.grow(row, height), [id, by] as const);
    return { text: `let row ${index} grow by ${by} px` };
  },
  vanish: async (scene: Scene, { at }: Step): Promise<Wish> => {
    const index = chooseNear(scene, at);
    const { rows } = scene.content;
    if (rows.length > 2) {
      await show(scene, { ...scene.content, rows: rows.filter((_, place) => place !== index) });
    }
    return { text: `take row ${index} away` };
  },
  pressEnd: async (scene: Scene): Promise<Wish> => {
    await press(scene, "End");
    return { text: "press End", goal: "end", way: "up" };
  },
  pressHome: async (scene: Scene): Promise<Wish> => {
    await press(scene, "Home");
    return { text: "press Home", goal: "start", way: "down" };
  },
  pressPageUp: async (scene: Scene): Promise<Wish> => {
    const { height } = scene.before;
    await press(scene, "PageUp");
    return { text: "press PageUp", way: "down", least: 0.8 * height, most: height };
  },
  wheelUp: (scene: Scene, { size }: Step) => turn(scene, -Math.ceil(size ** 2 * 15)),
  wheelUpAgain: (scene: Scene, { size }: Step) => turn(scene, -Math.ceil(size ** 2 * 15)),
  wheelDown: (scene: Scene, { size }: Step) => turn(scene, Math.ceil(size ** 2 * 15)),
  leap: async (scene: Scene, { at, size }: Step): Promise<Wish> => {
    const wanted = Math.round((at < 0.7 ? 1 : -1) * size ** 3 * 8000);
    // The first row may change its place when it grows.
    const index = Math.max(chooseNear(scene, (at * 10) % 1), 2);
    const id = scene.content.rows[index]?.id ?? "";
    const by = Math.round(Math.max(((at * 100) % 1) - 0.5, 0) * 600);
    const way = await scene.hands.run((...values) => window.list.leap(...values), wanted, id, by);
    const text = `scroll by ${way} px between two frames, while row ${index} grows by ${by} px`;
    return { text, ...(way && goBy(way)) };
  },
  dragScrollbar: async ({ hands, content }: Scene, { at, size }: Step): Promise<Wish> => {
    const { scrollTop, scrollHeight, clientHeight, clientWidth, offsetWidth } = await hands.run(() =>
      window.list.scrollbar(),
    );
    const isUp = at < 0.7;
    const way = Math.round((isUp ? -1 : 1) * (10 + size * 250));
    if (offsetWidth === clientWidth || scrollHeight <= clientHeight) {
      return { text: "find no scrollbar" };
    }
    // A button as high as the bar is wide stands at each of its ends.
    const button = offsetWidth - clientWidth;
    const track = clientHeight - 2 * button;
    const thumb = Math.max((track * clientHeight) / scrollHeight, 18);
    const middle = button + ((track - thumb) * scrollTop) / (scrollHeight - clientHeight) + thumb / 2;
    const x = (clientWidth + offsetWidth) / 2;
    const moves = 1 + Math.floor(((at * 10) % 1) ** 3 * 12);
    await hands.drag?.(x, middle, middle + way, moves);
    const share = Math.abs(way) / (track - thumb);
    const range = scrollHeight - clientHeight;
    // The list guesses the heights of rows that are not drawn, and knows more of them after each move.
    const most = 1.1 * share * (moves > 1 ? Math.max(range, content.rows.length * ROW_HEIGHT) : range);
    const least = moves > 1 ? undefined : 0.9 * Math.min(share * range, isUp ? scrollTop : range - scrollTop);
    return {
      text: `drag the scrollbar by ${way} px in ${moves} moves`,
      way: isUp ? "down" : "up",
      least,
      most,
    };
  },
  resize: async ({ hands }: Scene, { size }: Step): Promise<Wish> => {
    const height = 250 + Math.round(size * 750);
    await hands.resize?.(height);
    return { text: `make the window ${height} px high` };
  },
} satisfies Record<string, (scene: Scene, step: Step) => Promise<Wish>>;

/** What has grown in sight may have pushed it out again. */
const isAtStart = ({ start, end, height }: Sight, grown = 0) =>
  start >= -SLACK - grown || end - start <= height;
const isAtEnd = ({ end, height }: Sight) => end <= height + 1;

/** What a reader would complain about. */
function judge(
  { way, goal, above = 0, least = SLACK + 1, most = Number.POSITIVE_INFINITY }: Wish,
  before: Sight,
  after: Sight,
  frames: Glimpse[],
): string | undefined {
  const grown = frames.reduce((sum, frame) => sum + frame.grown, 0);
  const total = frames.reduce((sum, frame) => sum + frame.way, 0);
  const px = (value: number) => `${Math.round(value)} px`;
  const moves = frames.filter((frame) => Math.abs(frame.way) > SLACK + frame.grown);
  if (after.fault) {
    return after.fault;
  }
  const gap = way === "up" && isAtEnd(before) && frames.find(({ fault }) => fault);
  if (gap) {
    return `for a moment, ${gap.fault}`;
  }
  if (goal === "end" && !isAtEnd(after)) {
    return `the newest row ends ${px(after.end - after.height)} below the edge`;
  }
  if (goal === "start" && !isAtStart(after, grown)) {
    return `the beginning is ${px(-after.start)} above the edge`;
  }
  if (goal && goal !== "end" && goal !== "start") {
    const top = after.tops[goal] ?? Number.NaN;
    // What grows in sight may push its beginning out again.
    const isThere = Math.abs(top) <= SLACK + grown || (isAtEnd(after) && top > 0 && top < after.height);
    if (!isThere) {
      return `row ${goal} is at ${px(top)}`;
    }
    if (after.above !== null && after.above < above - after.height) {
      return `the scrollbar says that ${px(after.above)} are above row ${goal}`;
    }
  }
  if (goal && !way) {
    // It is there at once, and then stands still.
    return moves[1] && `the text jumps by ${px(moves[1].way)} once it is there`;
  }
  if (way !== undefined) {
    const sign = way === "up" ? -1 : 1;
    const isAtEdge = sign < 0 ? isAtEnd(after) : isAtStart(after, grown);
    const back = frames.find((frame) => frame.way * sign < -SLACK - frame.grown);
    if (back) {
      return `the text jumps back by ${px(back.way)}`;
    }
    if (total * sign > most + SLACK + grown || (total * sign < least - SLACK - grown && !isAtEdge)) {
      return `the text moves by ${px(total)}`;
    }
    return undefined;
  }
  const change =
    Math.abs(after.end - after.start - before.end + before.start) + Math.abs(after.height - before.height);
  const isLed = isAtEnd(before) || before.end - before.height < NEAR_END;
  if (isAtEnd(before) && !isAtEnd(after)) {
    return `the reader was at the end, and now the newest row ends ${px(after.end - after.height)} below the edge`;
  }
  const isTooShort = Math.abs(total) > SLACK && (total > 0 ? isAtEnd(after) : isAtStart(after));
  const allowed = isLed || isTooShort ? change : 0;
  const jump = frames.find((frame) => Math.abs(frame.way) > allowed + SLACK + frame.grown);
  if (jump) {
    return `the text jumps by ${px(jump.way)}`;
  }
  return Math.abs(total) > allowed + SLACK + grown ? `the text moves by ${px(total)}` : undefined;
}

interface Failure {
  done: string[];
  why: string;
  /** How many steps it took. */
  steps: number;
}

async function play(hands: Hands, whole: Case): Promise<Failure | undefined> {
  const { seed, rows, steps, beginning } = whole;
  await hands.open(whole);
  const content = { rows: [LINE, ...makeRows(seed, 0, rows)], beginning };
  const scene: Scene = {
    hands,
    seed,
    content,
    before: { height: 0, above: null, start: 0, end: 0, tops: {}, seen: [] },
  };
  const done: string[] = [];
  for (const step of [{ key: 0, kind: "openAtEnd", at: 0, size: 0 } as const, ...steps]) {
    const wish = await KINDS[step.kind](scene, step);
    const { sight, frames } = await hands.run(() => window.list.settle());
    done.push(wish.text);
    const why = judge(wish, scene.before, sight, frames);
    if (why) {
      const places = sight.seen.map((id) => `${id} at ${Math.round(sight.tops[id] ?? 0)}`);
      const ways = frames.flatMap((frame) => (frame.way ? Math.round(frame.way) : []));
      done.push(`(in sight: ${places.join(", ")}; moved by ${ways.join(", ") || 0})`);
      return { done, why, steps: steps.indexOf(step as Step) + 1 };
    }
    scene.before = sight;
  }
  return undefined;
}

/** Leaves out what the failure doesn't need. */
async function shrink(hands: Hands, whole: Case, failure: Failure): Promise<[Case, Failure]> {
  let [least, found] = [{ ...whole, steps: whole.steps.slice(0, failure.steps) }, failure];
  const deadline = Date.now() + SHRINKING_MS;
  const attempt = async (smaller: Case) => {
    const next = Date.now() < deadline ? await play(hands, smaller) : undefined;
    if (next) {
      [least, found] = [{ ...smaller, steps: smaller.steps.slice(0, next.steps) }, next];
    }
    return next !== undefined;
  };
  for (let place = least.steps.length - 2; place >= 0; place -= 1) {
    await attempt({ ...least, steps: least.steps.filter((_, index) => index !== place) });
  }
  for (const rows of [1, 2, 4, 8, 16, 32, 64]) {
    if (rows < least.rows && (await attempt({ ...least, rows }))) {
      break;
    }
  }
  return [least, found];
}

/** Says what a reader would complain about, with the shortest steps that lead there. */
export async function tryList(hands: Hands, seed: number): Promise<string | undefined> {
  const whole = makeCase(hands, seed);
  const failure = await play(hands, whole);
  if (!failure) {
    return undefined;
  }
  const [{ steps: _, ...least }, { done, why }] = await shrink(hands, whole, failure);
  return `SEED=${seed} ${JSON.stringify(least)}\n${done.map((text) => `  ${text}`).join("\n")}\n  → ${why}`;
}
