import type { NoteStore } from "@/platform/storage/types/note_store";
import { getCurrentUserId } from "@/selectors/common";
import { KINDS } from "@/shell/persistence/own_kinds";
import type { Dispatch, GetState, Operation } from "@/state/types/actions";

interface OwnWorkOptions {
  notes: NoteStore;
  dispatch: Dispatch;
  getState: GetState;
  onFailure: (error: unknown) => void;
}

interface OwnWork {
  /** To be called after each change of the state. Resolves once what was kept for the user is back. */
  follow(): Promise<void>;
  /** Leaves nothing of anybody. */
  forget(): Promise<void>;
}

/**
 * Keeps what nobody else has: drafts, messages that could not be sent, and the settings of this device. Each piece is
 * written by itself the moment it changes, so that no page undoes what another one has written.
 */
export function createOwnWork({ notes, dispatch, getState, onFailure }: OwnWorkOptions): OwnWork {
  let userId = "";
  let restored = Promise.resolve();
  let isRestored = false;
  /** What this page knows to be kept, by name. */
  const kept = new Map<string, string | undefined>();
  /** What the state had of each kind when it was last looked at. */
  const found = new Map<string, Readonly<Record<string, unknown>>>();

  function write(name: string, text: string | undefined): void {
    if (kept.get(name) !== text) {
      kept.set(name, text);
      notes.write(name, text).catch(onFailure);
    }
  }

  function save(): void {
    const state = getState();
    for (const [kind, { find }] of Object.entries(KINDS)) {
      const before = found.get(kind) ?? {};
      const after = find(state);
      if (after === before) {
        continue;
      }
      found.set(kind, after);
      for (const id of new Set([...Object.keys(before), ...Object.keys(after)])) {
        if (before[id] !== after[id]) {
          write(`${userId}/${kind}/${id}`, JSON.stringify(after[id]));
        }
      }
    }
  }

  const receive =
    (name: string, text: string | undefined, isFromStart: boolean): Operation =>
    () => {
      const [owner, kindName = "", id = ""] = name.split("/");
      const kind = KINDS[kindName];
      if (owner !== userId || !kind) {
        return;
      }
      kept.set(name, text);
      if (isFromStart || !kind.isOfPage) {
        kind.receive(getState(), id, text).forEach((record) => void dispatch(record));
      }
    };

  function restoreNote(name: string, text: string): void {
    try {
      dispatch(receive(name, text, true));
    } catch (error) {
      // One that can't be read must not keep the others from being saved.
      onFailure(error);
    }
  }

  async function restore(owner: string): Promise<void> {
    for (const [name, text] of await notes.read()) {
      if (owner !== userId) {
        return;
      }
      if (name.startsWith(`${owner}/`)) {
        restoreNote(name, text);
      } else {
        // Whoever was here before has left without signing out.
        notes.write(name, undefined).catch(onFailure);
      }
    }
    isRestored = owner === userId;
    save();
  }

  notes.addListener((name, text) => dispatch(receive(name, text, false)));

  return {
    follow() {
      const currentUserId = getCurrentUserId(getState());
      if (currentUserId !== userId) {
        userId = currentUserId;
        isRestored = false;
        kept.clear();
        found.clear();
        restored = userId ? restore(userId).catch(onFailure) : Promise.resolve();
      } else if (isRestored) {
        save();
      }
      return restored;
    },
    async forget() {
      for (const name of (await notes.read()).keys()) {
        notes.write(name, undefined).catch(onFailure);
      }
    },
  };
}
