import type { registerRootComponent as Register } from "expo";

/** By itself: with the rest of its package, which serves phones, the first script would be 5 kB larger. */
export const registerRootComponent: typeof Register =
  require("expo/src/launch/registerRootComponent").default;
