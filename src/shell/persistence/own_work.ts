import { RequestStatus } from "@/model/constants/request_status";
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

/**
 * Keeps what nobody else has: drafts, messages that could not be sent, and the settings of this device. Each piece is
 * written by itself the moment it changes, so that no page undoes what another one has written. It stays until its
 * owner signs out.
 *
 * The function that this gives is to be called after each change of the state. It resolves once what was kept for the
 * user is back.
 */
export function createOwnWork({ notes, dispatch, getState, onFailure }: OwnWorkOptions): () => Promise<void> {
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
      if (isFromStart) {
        // So that it is deleted if the state takes it in as something else.
        found.set(kindName, { ...found.get(kindName), [id]: text });
      }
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

  const findNotes = async (owner: string) =>
    [...(await notes.read())].filter(([name]) => name.startsWith(`${owner}/`));

  async function forget(owner: string): Promise<void> {
    for (const [name] of await findNotes(owner)) {
      notes.write(name, undefined).catch(onFailure);
    }
  }

  async function restore(owner: string): Promise<void> {
    for (const [name, text] of await findNotes(owner)) {
      if (owner !== userId) {
        return;
      }
      restoreNote(name, text);
    }
    isRestored = owner === userId;
    save();
  }

  notes.addListener((name, text) => dispatch(receive(name, text, false)));

  return () => {
    const state = getState();
    const currentUserId = getCurrentUserId(state);
    if (currentUserId !== userId) {
      userId = currentUserId;
      isRestored = false;
      kept.clear();
      found.clear();
      restored = userId ? restore(userId).catch(onFailure) : Promise.resolve();
    } else if (state.requests.users.logout.status === RequestStatus.STARTED) {
      // Only a user's own logout is requested: other sessions just end.
      void forget(userId).catch(onFailure);
    } else if (isRestored) {
      save();
    }
    return restored;
  };
}
