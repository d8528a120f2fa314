import type { GridKeys } from "./types/grid_keys";

/** Phones have no arrows. */
export const gridKeys = (_keys: GridKeys): object => ({});
