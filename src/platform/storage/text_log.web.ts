import { inTransaction, settle } from "./indexed_db.web";
import type { TextLog } from "./types/text_log";

interface Entry {
  text: string;
  /** The number of the entry that this one goes on after, if that is not simply the one before it. */
  after?: number;
}

/** Handing over a few megabytes takes several frames. */
const LONGEST_STEP_MS = 4;

/** Numbers are never given twice, not even after everything has been removed. */
const findEnd = async (log: IDBObjectStore) =>
  Number((await settle(log.openKeyCursor(null, "prev")))?.key ?? 0);

async function addAll(
  log: IDBObjectStore,
  texts: readonly string[],
  after: number,
  isUrgent = false,
): Promise<number> {
  let stepStart = performance.now();
  let request: IDBRequest<IDBValidKey> | undefined;
  for (const text of texts) {
    const entry: Entry = request ? { text } : { text, after };
    request = log.add(entry);
    if (!isUrgent && performance.now() - stepStart >= LONGEST_STEP_MS) {
      await settle(request);
      stepStart = performance.now();
    }
  }
  if (isUrgent) {
    // A page that is being closed does not live to see an answer, after which this would happen by itself.
    log.transaction.commit();
  }
  return request ? Number(await settle(request)) : after;
}

/** Leaves out what a page has written in a hurry, not knowing that another one had written before it. */
function readEntries(keys: readonly IDBValidKey[], entries: readonly Entry[]) {
  const texts: string[] = [];
  let end = 0;
  let counts = true;
  for (const [index, { text, after }] of entries.entries()) {
    counts = after === undefined ? counts : after === end;
    if (counts) {
      texts.push(text);
      end = Number(keys[index]);
    }
  }
  return { texts, end };
}

export const savedChanges: TextLog = {
  read: () =>
    inTransaction("changes", "readonly", async (log) => {
      const [keys, entries] = await Promise.all([settle(log.getAllKeys()), settle<Entry[]>(log.getAll())]);
      return readEntries(keys, entries);
    }),
  append: (texts, end, isUrgent) =>
    inTransaction("changes", "readwrite", async (log) => {
      const found = findEnd(log);
      if (!isUrgent && (await found) !== end) {
        return undefined;
      }
      const added = await addAll(log, texts, end, isUrgent);
      return (await found) === end ? added : undefined;
    }),
  replace: (texts, end) =>
    inTransaction("changes", "readwrite", async (log) => {
      if (end !== undefined && (await findEnd(log)) !== end) {
        return undefined;
      }
      log.clear();
      return addAll(log, texts, 0);
    }),
};
