import { inTransaction, settle } from "./indexed_db.web";
import type { TextLog } from "./types/text_log";

/** Handing over a few megabytes takes several frames. */
const LONGEST_STEP_MS = 4;

/** Numbers are never given twice, not even after everything has been removed. */
const findEnd = async (log: IDBObjectStore) =>
  Number((await settle(log.openKeyCursor(null, "prev")))?.key ?? 0);

async function addAll(log: IDBObjectStore, texts: readonly string[]): Promise<number> {
  let stepStart = performance.now();
  for (const text of texts) {
    const request = log.add(text);
    if (performance.now() - stepStart >= LONGEST_STEP_MS) {
      await settle(request);
      stepStart = performance.now();
    }
  }
  return findEnd(log);
}

export const savedChanges: TextLog = {
  read: () =>
    inTransaction("changes", "readonly", async (log) => {
      const [texts, end] = await Promise.all([settle<string[]>(log.getAll()), findEnd(log)]);
      return { texts, end };
    }),
  append: (texts, end) =>
    inTransaction("changes", "readwrite", async (log) =>
      (await findEnd(log)) === end ? addAll(log, texts) : undefined,
    ),
  replace: (texts, end) =>
    inTransaction("changes", "readwrite", async (log) => {
      if (end !== undefined && (await findEnd(log)) !== end) {
        return undefined;
      }
      log.clear();
      return addAll(log, texts);
    }),
};
