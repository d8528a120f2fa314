import type { TextLog } from "@/platform/storage/types/text_log";
import { readChanges, type Tree, writeChanges } from "@/shell/persistence/saved_copy";

const SAVE_DELAY_MS = 500;
/** Leaves most of a frame to the screen, also after a text that takes long. */
const LONGEST_STEP_MS = 4;
const LONGEST_PURGE_MS = 3000;

interface PersistenceOptions {
  log: TextLog;
  getSaved: () => Tree;
  onFailure: (error: unknown) => void;
}

export interface Persistence {
  /** Resolves to the saved copy, which is empty the first time. */
  restore(): Promise<Tree>;
  /** Until this call nothing is saved, so that a copy still to be restored is not overwritten. */
  start(): void;
  saveSoon(): void;
  /** The user leaves this page, which may be gone in a moment. From now on it goes on with the copy only if nobody else has. */
  saveNow(): void;
  /** The user has come to this page: from now on the copy follows it, and no longer another one. */
  takeOver(): void;
  /**
   * Deletes the copy and calls back to reset the state. Nothing is saved between the two. When another page has
   * done the same before, the copy may be the next user's by now: then only what this page has written goes.
   */
  purge(reset: () => void, isFollowing: boolean): Promise<void>;
}

/** Saves are made while it is "calm", with pauses for the screen, and while it is "urgent", without. */
type Phase = "restoring" | "calm" | "urgent" | "purging";

const wait = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

const getLength = (texts: readonly string[]) => texts.reduce((sum, text) => sum + text.length, 0);

/** Where the whole begins: the text there says how many follow that make it up. */
const findWhole = (texts: readonly string[]) => texts.findLastIndex((text) => /^\d+$/.test(text));

/**
 * Keeps a copy of the state on the device: the whole, and behind it what has changed since. Once the changes are as
 * long as the whole was, it begins anew. Of several open pages one writes, or the copy would be a mixture.
 */
export function createPersistence({ log, getSaved, onFailure }: PersistenceOptions): Persistence {
  /** What the log amounts to; undefined while that is unknown. */
  let known: Tree | undefined;
  let end = 0;
  let lengthOfWhole = 0;
  let lengthOfChanges = 0;
  let mayReplace = false;

  let phase: Phase = "restoring";
  let isSaveDue = false;
  let saving = Promise.resolve();

  /** Does nothing in another phase, so that nobody cuts a purge short. */
  function turn(from: Phase, to: Phase): void {
    phase = phase === from ? to : phase;
  }

  async function write(before: Tree, after: Tree): Promise<string[] | undefined> {
    const texts: string[] = [];
    let stepStart = performance.now();
    for (const text of writeChanges(before, after)) {
      texts.push(text);
      if (phase !== "urgent" && performance.now() - stepStart >= LONGEST_STEP_MS) {
        await wait(0);
        stepStart = performance.now();
      }
      if (phase === "purging") {
        return undefined;
      }
    }
    return texts;
  }

  async function save(): Promise<void> {
    const isContinued = known !== undefined && (phase === "urgent" || lengthOfChanges <= lengthOfWhole);
    if (phase === "restoring" || phase === "purging" || !(known || mayReplace)) {
      return;
    }
    const after = getSaved();
    const texts = await write((isContinued && known) || {}, after);
    if (!texts?.length) {
      return;
    }
    known = undefined;
    const written = await (isContinued
      ? log.append(texts, end, phase === "urgent")
      : log.replace([`${texts.length}`, ...texts]));
    if (written === undefined) {
      // Another page has written since.
      await save();
      return;
    }
    known = after;
    end = written;
    mayReplace = false;
    if (isContinued) {
      lengthOfChanges += getLength(texts);
    } else {
      lengthOfWhole = getLength(texts);
      lengthOfChanges = 0;
    }
  }

  function startSaving(): void {
    saving = saving.then(save).catch((error) => {
      mayReplace = true;
      onFailure(error);
    });
  }

  /** After what is being saved. */
  function allowReplacing(isAllowed: boolean): void {
    saving = saving.then(() => {
      mayReplace = isAllowed;
    });
  }

  function saveSoon(): void {
    if (isSaveDue) {
      return;
    }
    isSaveDue = true;
    setTimeout(() => {
      isSaveDue = false;
      turn("urgent", "calm");
      startSaving();
    }, SAVE_DELAY_MS);
  }

  async function deleteCopy(isFollowing: boolean): Promise<void> {
    await saving;
    known = undefined;
    mayReplace = !isFollowing;
    await log.replace([], isFollowing ? end : undefined);
  }

  return {
    async restore() {
      try {
        const stored = await log.read();
        const start = findWhole(stored.texts);
        const texts = stored.texts.slice(start + 1);
        lengthOfWhole = getLength(texts.slice(0, Number(stored.texts[start])));
        lengthOfChanges = getLength(texts) - lengthOfWhole;
        end = stored.end;
        known = texts.length > 0 ? readChanges(texts) : undefined;
        return known ?? {};
      } catch (error) {
        onFailure(error);
        return {};
      }
    },
    start() {
      turn("restoring", "calm");
      saveSoon();
    },
    saveSoon,
    saveNow() {
      turn("calm", "urgent");
      startSaving();
      allowReplacing(false);
    },
    takeOver() {
      allowReplacing(true);
      saveSoon();
    },

    async purge(reset, isFollowing) {
      phase = "purging";
      const deleted = deleteCopy(isFollowing).catch(onFailure);
      // A storage that does not answer must not keep the user from signing out.
      await Promise.race([deleted, wait(LONGEST_PURGE_MS)]);
      try {
        reset();
      } finally {
        phase = "calm";
        saveSoon();
      }
    },
  };
}
