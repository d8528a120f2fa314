import { Store } from "../store";
import { seedDemo } from "./demo";

export interface SeedSize {
  channels: number;
  people: number;
  posts: number;
}

export type SeedChoice = "demo" | "large" | SeedSize;

export function createStore(seed: SeedChoice, url: string): Store {
  const store = new Store();
  if (seed === "demo") {
    seedDemo(store, url);
  }
  return store;
}
