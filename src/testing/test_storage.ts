import type { NoteStore } from "@/platform/storage/types/note_store";
import type { TextLog } from "@/platform/storage/types/text_log";

/** For tests: what a device keeps, also for a second page of the app. */
export function createTestStorage() {
  let log: string[] = [];
  let count = 0;
  const notes = new Map<string, string>();
  const pages = new Set<Parameters<NoteStore["addListener"]>[0][]>();

  const getEnd = () => (log.length > 0 ? count : 0);
  const add = (texts: readonly string[]) => {
    log = [...log, ...texts];
    count += texts.length;
    return getEnd();
  };
  const savedChanges: TextLog = {
    read: async () => ({ texts: log, end: getEnd() }),
    append: async (texts, after) => (after === getEnd() ? add(texts) : undefined),
    async replace(texts, after = getEnd()) {
      if (after !== getEnd()) {
        return undefined;
      }
      log = [];
      return add(texts);
    },
  };

  return {
    read: () => [...log, ...notes.values()].join("\n"),
    openPage() {
      const own: Parameters<NoteStore["addListener"]>[0][] = [];
      let isOpen = true;
      pages.add(own);
      const ownNotes: NoteStore = {
        read: async () => new Map(notes),
        async write(name, text) {
          if (!isOpen) {
            return;
          }
          if (text === undefined) {
            notes.delete(name);
          } else {
            notes.set(name, text);
          }
          for (const listener of [...pages].filter((page) => page !== own).flat()) {
            listener(name, text);
          }
        },
        addListener: (listener) => own.push(listener),
      };
      /** From then on the page leaves no traces, though what it has begun goes on in the test. */
      const close = () => {
        isOpen = false;
        pages.delete(own);
      };
      const ownLog: TextLog = {
        read: savedChanges.read,
        append: async (...texts) => (isOpen ? savedChanges.append(...texts) : 0),
        replace: async (...texts) => (isOpen ? savedChanges.replace(...texts) : 0),
      };
      return { savedChanges: ownLog, notes: ownNotes, close };
    },
  };
}
