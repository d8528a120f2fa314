/*
 * Measures how long the app's reader takes for a thousand short messages, with and without mention
 * words, and how many patterns it builds on the way. The times are the lower quartile of twenty
 * passes over the same texts. The count comes from a separate pass after them, so that the
 * counting doesn't slow down what is timed.
 */
import { openAppModules } from "../app_modules";
import type { BenchRow } from "../bench";
import { lowerQuartile } from "../samples";

const MESSAGES = 1000;
const ROUNDS = 20;
const MENTION_WORDS = ["@maralindqvist", "@channel", "@all", "mara"];

const texts = Array.from(
  { length: MESSAGES },
  (_, index) =>
    `No. ${index}: **a message** of the usual length, which says something and asks @otto for it.`,
);

/** How many patterns are made by `new RegExp` meanwhile. A phone's engine takes long for each, and keeps none. */
function countPatterns(run: () => void): number {
  const { RegExp: Original } = globalThis;
  let count = 0;
  // Catches `new RegExp` alone: literals, and calls without `new`, pass uncounted. The global is
  // put back even if `run` throws.
  globalThis.RegExp = new Proxy(Original, {
    construct(target, [pattern, flags]) {
      count += 1;
      return new target(pattern, flags);
    },
  });
  try {
    run();
  } finally {
    globalThis.RegExp = Original;
  }
  return count;
}

export async function benchMessages(): Promise<BenchRow[]> {
  const { load, close } = await openAppModules();
  const { readMessage } = (await load(
    "/src/model/markdown/message_tree.ts",
  )) as typeof import("@/model/markdown/message_tree");

  /** To a reader who has yet to see them. */
  const readAll = (mentionWords: readonly string[]) => {
    // New objects for each pass, shared by all messages in it. The goal of four patterns thus
    // means one for each word in the whole pass, not 4 for each of the 1,000 messages.
    const mentionKeys = mentionWords.map((key) => ({ key }));
    const dialect = { urlFilter: () => true, minimumHashtagLength: 3, mentionKeys };
    for (const text of texts) {
      readMessage(text, dialect);
    }
  };
  const time = (mentionWords: readonly string[]) =>
    lowerQuartile(
      Array.from({ length: ROUNDS }, () => {
        const start = performance.now();
        readAll(mentionWords);
        return performance.now() - start;
      }),
    );
  const rows = [
    { name: "Reading 1,000 messages without mention words", value: time([]), unit: "ms" },
    { name: "The same with four mention words", value: time(MENTION_WORDS), unit: "ms" },
    {
      name: "Patterns that are made for that",
      value: countPatterns(() => readAll(MENTION_WORDS)),
      unit: "",
      goal: MENTION_WORDS.length,
    },
  ];
  await close();
  return rows;
}
