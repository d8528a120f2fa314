/*
 * Keeps in memory what a browser would keep: a log of texts with growing keys, and notes by name.
 * The pages opened on it share both, as well as the turns taken by name, while each has its own
 * listeners and its own open flag. A writer to the log names the key it goes on after, and a
 * comparison with the log's end shows whether somebody else has written since. Closing a page
 * stops its writes and ends its turns, but leaves what is stored to the others.
 */
import type { NoteStore } from "@/platform/storage/types/note_store";
import type { TextLog } from "@/platform/storage/types/text_log";

interface Entry {
  text: string;
  key: number;
  /** What an urgent text goes on after; it counts only if nobody has written since. */
  after?: number;
}

/** For tests: what a browser keeps, also for a second page of the app. */
export function createTestStorage() {
  let log: Entry[] = [];
  // Not set back when the log is replaced, so no key is given twice and the end of a replaced text
  // can't pass for that of a new one.
  let count = 0;
  const notes = new Map<string, string>();
  const pages = new Set<Parameters<NoteStore["addListener"]>[0][]>();
  const turns = new Map<string, Promise<void>>();

  function add(texts: readonly string[], after: number): number {
    const entries = texts.map((text, index) => ({
      text,
      key: count + index + 1,
      after: index ? undefined : after,
    }));
    log = [...log, ...entries];
    count += texts.length;
    return entries.at(-1)?.key ?? after;
  }
  const getEnd = () => log.at(-1)?.key ?? 0;

  const savedChanges: TextLog = {
    async read() {
      let end = 0;
      let counts = true;
      // A text without a condition shares the fate of the one before it. If keys 1 and 2 are held
      // and an urgent text was added after 1, it has key 3, but the end is 2 by then, so it is
      // left out.
      const texts = log.flatMap(({ text, key, after }) => {
        counts = after === undefined ? counts : after === end;
        end = counts ? key : end;
        return counts ? [text] : [];
      });
      return { texts, end };
    },
    async append(texts, after, isUrgent) {
      const counts = after === getEnd();
      // An urgent text is stored even if the end has moved. The caller still gets undefined, and
      // read decides whether the text counts.
      const end = counts || isUrgent ? add(texts, after) : after;
      return counts ? end : undefined;
    },
    async replace(texts, after = getEnd()) {
      if (after !== getEnd()) {
        return undefined;
      }
      log = [];
      return add(texts, 0);
    },
  };

  return {
    read: () => [...log.map(({ text }) => text), ...notes.values()].join("\n"),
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
      let endTurns = () => {};
      const closed = new Promise<void>((resolve) => {
        endTurns = resolve;
      });
      /** From then on the page leaves no traces, though what it has begun goes on in the test. */
      const close = () => {
        isOpen = false;
        pages.delete(own);
        endTurns();
      };
      async function takeTurn(name: string, work: () => Promise<void>): Promise<void> {
        // Closing the page ends the turn for those who wait for it, even if the work never
        // finishes.
        const turn = Promise.race([work(), closed]);
        turns.set(name, turn);
        await turn;
        turns.delete(name);
      }
      const whenNobodyIsAt = async (name: string) => turns.get(name);
      const ownLog: TextLog = {
        read: savedChanges.read,
        // A closed page gets 0, since undefined would tell it that somebody else has written.
        append: async (...texts) => (isOpen ? savedChanges.append(...texts) : 0),
        replace: async (...texts) => (isOpen ? savedChanges.replace(...texts) : 0),
      };
      return { savedChanges: ownLog, notes: ownNotes, takeTurn, whenNobodyIsAt, close };
    },
  };
}
