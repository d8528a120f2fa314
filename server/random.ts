import { randomBytes } from "node:crypto";

const LETTERS = "abcdefghijklmnopqrstuvwxyz0123456789";
const ID_LENGTH = 26;

export type Random = () => number;

/** The same seed gives the same numbers, so that seed data looks alike after every start. */
export function createRandom(seed: number): Random {
  let state = seed >>> 0;
  return () => {
    state = (state + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** Clients join ids with "_" and put them into paths, hence letters and digits only. */
export function createIdSource(random: Random): () => string {
  return () => {
    let id = "";
    while (id.length < ID_LENGTH) {
      id += LETTERS.charAt(Math.floor(random() * LETTERS.length));
    }
    return id;
  };
}

export const randomId = createIdSource(() => randomBytes(4).readUInt32BE() / 2 ** 32);

export function randomToken(): string {
  return randomBytes(24).toString("hex");
}
