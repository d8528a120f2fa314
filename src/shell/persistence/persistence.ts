import { shallowEqual } from "react-redux";

import type { KeyValueStore } from "@/platform/storage/types/key_value_store";
import { joinPieces, type Piece } from "@/shell/persistence/saved_copy";

const PREFIX = "state/";
const SAVE_DELAY_MS = 500;
/** Leaves most of a frame to the screen, also after a piece that takes long. */
const LONGEST_STEP_MS = 4;
const LONGEST_PURGE_MS = 3000;

interface PersistenceOptions {
  keyValueStore: KeyValueStore;
  getPieces: () => Piece[];
  /** Resolves once this is the only page that writes. */
  becomeOnlyWriter: () => Promise<void>;
  onFailure: (error: unknown) => void;
}

export interface Persistence {
  /** Resolves to the saved copy, which is empty the first time. */
  restore(): Promise<Record<string, unknown>>;
  /** Until this call nothing is saved, so that a copy still to be restored is not overwritten. */
  start(): Promise<void>;
  saveSoon(): void;
  /** For a page that may be gone in a moment. */
  saveNow(): void;
  /**
   * Deletes the copy and calls back to reset the state. Nothing is saved between the two. When another page has
   * done the same before, the copy may be the next user's by now: then only the page that writes it deletes it.
   */
  purge(reset: () => void, isFollowing: boolean): Promise<void>;
}

const wait = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

/** Keeps a copy of the state on the device. Each save writes only the pieces that have changed. */
export function createPersistence({
  keyValueStore,
  getPieces,
  becomeOnlyWriter,
  onFailure,
}: PersistenceOptions): Persistence {
  /** What each stored key holds; undefined while that is unknown. */
  const stored = new Map<string, Piece["content"] | undefined>();
  let isWriter = false;
  let isPurging = false;
  let isSaveDue = false;
  let saving: Promise<void> | undefined;
  /** A save that finds a later number here gives up. */
  let lastSave = 0;

  async function write(changes: Map<string, string | undefined>, pieces: Piece[], isUrgent: boolean) {
    if (changes.size === 0) {
      return;
    }
    for (const key of changes.keys()) {
      stored.set(key, undefined);
    }
    await keyValueStore.setAll(changes, isUrgent);
    for (const [key, text] of changes) {
      if (text === undefined) {
        stored.delete(key);
      }
    }
    for (const { key, content } of pieces) {
      if (changes.has(PREFIX + key)) {
        stored.set(PREFIX + key, content);
      }
    }
  }

  async function save(isUrgent: boolean): Promise<void> {
    lastSave += 1;
    const number = lastSave;
    const pieces = getPieces();
    const obsolete = new Set(stored.keys());
    const changes = new Map<string, string | undefined>();
    let stepStart = performance.now();
    for (const { key, content, toText } of pieces) {
      obsolete.delete(PREFIX + key);
      if (shallowEqual(stored.get(PREFIX + key), content)) {
        continue;
      }
      changes.set(PREFIX + key, toText());
      if (isUrgent || performance.now() - stepStart < LONGEST_STEP_MS) {
        continue;
      }
      await wait(0);
      if (number !== lastSave) {
        return;
      }
      stepStart = performance.now();
    }
    for (const key of obsolete) {
      changes.set(key, undefined);
    }
    await write(changes, pieces, isUrgent);
  }

  function startSaving(isUrgent: boolean): void {
    if (isWriter && !isPurging) {
      saving = save(isUrgent).catch(onFailure);
    }
  }

  function saveSoon(): void {
    if (isSaveDue) {
      return;
    }
    isSaveDue = true;
    setTimeout(async () => {
      await saving;
      isSaveDue = false;
      startSaving(false);
    }, SAVE_DELAY_MS);
  }

  async function deleteCopy(): Promise<void> {
    await saving;
    const keys = await keyValueStore.getKeys(PREFIX);
    await keyValueStore.setAll(new Map(keys.map((key) => [key, undefined])));
    stored.clear();
  }

  return {
    async restore() {
      try {
        return joinPieces(await keyValueStore.getAll(PREFIX));
      } catch (error) {
        onFailure(error);
        return {};
      }
    },

    async start() {
      try {
        await becomeOnlyWriter();
        // The first save replaces all that is there, from this page's last run or from another page.
        for (const key of await keyValueStore.getKeys(PREFIX)) {
          stored.set(key, undefined);
        }
      } catch (error) {
        onFailure(error);
      }
      isWriter = true;
      saveSoon();
    },

    saveSoon,
    saveNow() {
      startSaving(true);
      if (!isWriter || isPurging) {
        return;
      }
      try {
        for (const { key, content, isUnique, toText } of getPieces()) {
          const isStored = shallowEqual(stored.get(PREFIX + key), content);
          if (isUnique && !isStored) {
            keyValueStore.setAtOnce(PREFIX + key, toText());
          }
        }
      } catch (error) {
        onFailure(error);
      }
    },

    async purge(reset, isFollowing) {
      isPurging = true;
      lastSave += 1;
      const deleted = isFollowing && !isWriter ? undefined : deleteCopy().catch(onFailure);
      // A storage that does not answer must not keep the user from signing out.
      await Promise.race([deleted, wait(LONGEST_PURGE_MS)]);
      try {
        reset();
      } finally {
        isPurging = false;
        saveSoon();
      }
    },
  };
}
