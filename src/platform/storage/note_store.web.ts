import { inTransaction, settle, startingWith } from "./indexed_db.web";
import type { NoteStore } from "./types/note_store";

const PREFIX = "note/";

/** When the last note was written, as far as the local storage knows. */
const TIME_KEY = "noted_at";

/** By then the local storage is on disk, however busy the browser was. */
const LONGEST_DELAY_MS = 60 * 60 * 1000;

/** What was written last under a name. Without a text it was removed. */
interface Entry {
  text?: string;
  time: number;
  /** The local storage had no room for it. */
  isOnlyHere: boolean;
}

/** Texts for which the local storage has no room. */
const unplaced = new Map<string, string>();

const readTime = () => Number(localStorage.getItem(TIME_KEY));

/** Tells whether there is room for it. */
function place(key: string, text: string): boolean {
  try {
    localStorage.setItem(key, text);
    return true;
  } catch {
    return false;
  }
}

function placeNote(key: string, text: string | undefined): boolean {
  unplaced.delete(key);
  if (text !== undefined && place(key, text)) {
    return true;
  }
  // What stood there before must not come back in its place.
  localStorage.removeItem(key);
  if (text === undefined) {
    return true;
  }
  unplaced.set(key, text);
  return false;
}

async function recover(): Promise<void> {
  const range = startingWith(PREFIX);
  const [keys, entries] = await inTransaction("values", "readonly", (store) =>
    Promise.all([settle(store.getAllKeys(range)), settle<Entry[]>(store.getAll(range))]),
  );
  const known = readTime();
  const outdated: string[] = [];
  for (const [index, { text, time, isOnlyHere }] of entries.entries()) {
    const key = String(keys[index]);
    if (time > known || (isOnlyHere && localStorage.getItem(key) === null)) {
      placeNote(key, text);
    } else if (time < Date.now() - LONGEST_DELAY_MS) {
      outdated.push(key);
    }
  }
  place(TIME_KEY, String(Math.max(known, ...entries.map(({ time }) => time))));
  if (outdated.length > 0) {
    // The start doesn't wait for it, and the next one tries again.
    const forget = (store: IDBObjectStore) => outdated.map((key) => store.delete(key));
    inTransaction("values", "readwrite", forget).catch(() => undefined);
  }
}

let isRecovered = false;

/** Begins at once, as the app's start waits for it. */
const recovered = recover()
  .catch(() => undefined)
  .then(() => {
    isRecovered = true;
  });

/**
 * Notes lie in the local storage: the database may not get what a closing page hands over, and tells other pages nothing.
 * But browsers write that storage to disk up to minutes later, and one that is killed has an old one when it starts
 * again. So each note goes to the database, too, and what is newer there comes back.
 */
export const notes: NoteStore = {
  async read() {
    await recovered;
    const placed = Object.entries(localStorage).filter(([key]) => key.startsWith(PREFIX));
    return new Map([...placed, ...unplaced].map(([key, text]) => [key.slice(PREFIX.length), String(text)]));
  },
  async write(name, text) {
    const key = PREFIX + name;
    const time = Math.max(Date.now(), readTime() + 1);
    const isPlaced = placeNote(key, text);
    // Until then the time tells what is missing.
    if (isRecovered) {
      place(TIME_KEY, String(time));
    }
    const entry: Entry = { text, time, isOnlyHere: !isPlaced };
    const saved = inTransaction("values", "readwrite", (store) => settle(store.put(entry, key)), "strict");
    if (isPlaced) {
      saved.catch(() => undefined);
    } else {
      await saved;
    }
  },
  addListener(listener) {
    window.addEventListener("storage", ({ key, newValue }) => {
      if (key?.startsWith(PREFIX)) {
        listener(key.slice(PREFIX.length), newValue ?? undefined);
      }
    });
  },
};
