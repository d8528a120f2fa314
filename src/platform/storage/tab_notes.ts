import type { TabNotes } from "./types/tab_notes";

/** The app is one process here, and begins each time as a new tab does. */
export const tabNotes: TabNotes = new Map<string, string>();
