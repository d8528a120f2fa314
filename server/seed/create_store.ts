/*
 * Fills a new store with the demo or with generated data, where "large" stands for the preset size
 * `LARGE`.
 */
import { Store } from "../store";
import { seedDemo } from "./demo";
import { LARGE, type SeedSize, seedGenerated } from "./generated";

export type SeedChoice = "demo" | "large" | SeedSize;

export function createStore(seed: SeedChoice, url: string): Store {
  const store = new Store();
  if (seed === "demo") {
    seedDemo(store, url);
  } else {
    seedGenerated(store, url, seed === "large" ? LARGE : seed);
  }
  return store;
}
