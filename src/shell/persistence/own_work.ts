import { WRITTEN_KINDS } from "@/actions/session/unsent_work";
import { RequestStatus } from "@/model/constants/request_status";
import type { NoteStore } from "@/platform/storage/types/note_store";
import type { TabNotes } from "@/platform/storage/types/tab_notes";
import { getCurrentUserId } from "@/selectors/common";
import { KINDS } from "@/shell/persistence/own_kinds";
import type { Dispatch, GetState, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

interface OwnWorkOptions {
  notes: NoteStore;
  takeTurn: (name: string, work: () => Promise<void>) => Promise<void>;
  whenNobodyIsAt: (name: string) => Promise<void>;
  tabNotes: TabNotes;
  dispatch: Dispatch;
  getState: GetState;
  onFailure: (error: unknown) => void;
  /** What the user writes can't be kept. */
  warnOfLoss: () => void;
}

const getKind = (name: string) => name.split("/")[1] ?? "";
const isWork = (name: string) => KINDS[getKind(name)]?.isWork === true;
const isWritten = (name: string) => WRITTEN_KINDS.some((kind) => kind === getKind(name));

/** Only a user's own logout is requested: other sessions just end. */
const isLoggingOut = ({ requests }: StoreState) => requests.users.logout.status === RequestStatus.STARTED;

/**
 * Keeps what nobody else has: drafts, messages that could not be sent, and the settings of this device. Each piece is
 * written by itself the moment it changes, so that no page undoes what another one has written. It stays until its
 * owner signs out.
 *
 * The function that this gives is to be called after each change of the state. It resolves once what was kept for the
 * user is back.
 */
export function createOwnWork(options: OwnWorkOptions): () => Promise<void> {
  const { notes, tabNotes, takeTurn, whenNobodyIsAt, dispatch, getState, onFailure, warnOfLoss } = options;
  let userId = "";
  let restored = Promise.resolve();
  let isRestored = false;
  /** What this page knows to be kept, by name. */
  const kept = new Map<string, string | undefined>();
  /** What the state had of each kind when it was last looked at. */
  const found = new Map<string, Readonly<Record<string, unknown>>>();
  /** What this page is doing, by the names of its notes, each with what ends it. */
  const turns = new Map<string, () => void>();

  function begin(name: string): void {
    const isDone = new Promise<void>((resolve) => turns.set(name, resolve));
    takeTurn(name, () => isDone).catch(onFailure);
  }

  function end(name: string): void {
    turns.get(name)?.();
    turns.delete(name);
  }

  function write(name: string, text: string | undefined): void {
    if (kept.get(name) !== text) {
      kept.set(name, text);
      notes.write(name, text).catch((error) => {
        onFailure(error);
        if (text !== undefined && isWritten(name)) {
          warnOfLoss();
        }
      });
    }
  }

  function save(): void {
    const state = getState();
    if (!isRestored || isLoggingOut(state)) {
      return;
    }
    for (const [kind, { find, isOfTab }] of Object.entries(KINDS)) {
      const before = found.get(kind) ?? {};
      const after = find(state);
      if (after === before) {
        continue;
      }
      found.set(kind, after);
      for (const id of new Set([...Object.keys(before), ...Object.keys(after)])) {
        if (before[id] === after[id]) {
          continue;
        }
        const name = `${userId}/${kind}/${id}`;
        if (after[id] && isWork(name) && !turns.has(name)) {
          begin(name);
        }
        const text = JSON.stringify(after[id]);
        write(name, text);
        if (isOfTab && text) {
          tabNotes.set(name, text);
        }
        if (!after[id]) {
          end(name);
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
      if (kind.isOfPage && !isFromStart) {
        return;
      }
      try {
        kind.receive(getState(), id, text).forEach((record) => void dispatch(record));
      } finally {
        // The state has taken it in as something else, or not at all.
        if (kind.find(getState())[id] === undefined) {
          write(name, undefined);
        }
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

  /** Goes on with what another page is doing if that is closed before the end. */
  async function takeOver(name: string): Promise<void> {
    await whenNobodyIsAt(name);
    const text = (await notes.read()).get(name);
    if (text !== undefined) {
      restoreNote(name, text);
    }
  }

  const findNotes = async (owner: string) =>
    [...(await notes.read())].filter(([name]) => name.startsWith(`${owner}/`));

  async function forget(owner: string): Promise<void> {
    for (const [name] of await findNotes(owner)) {
      tabNotes.delete(name);
      notes.write(name, undefined).catch(onFailure);
    }
  }

  async function restore(owner: string): Promise<void> {
    for (const [name, text] of await findNotes(owner)) {
      if (owner !== userId) {
        return;
      }
      if (isWork(name)) {
        takeOver(name).catch(onFailure);
      } else {
        restoreNote(name, tabNotes.get(name) ?? text);
      }
    }
    isRestored = owner === userId;
    save();
  }

  notes.addListener((name, text) => {
    if (text === undefined) {
      tabNotes.delete(name);
    }
    if (text !== undefined && isWork(name)) {
      takeOver(name).catch(onFailure);
    } else {
      dispatch(receive(name, text, false));
    }
  });

  return () => {
    const state = getState();
    const currentUserId = getCurrentUserId(state);
    if (currentUserId !== userId) {
      userId = currentUserId;
      isRestored = false;
      kept.clear();
      found.clear();
      for (const name of turns.keys()) {
        end(name);
      }
      restored = userId ? restore(userId).catch(onFailure) : Promise.resolve();
    } else if (isLoggingOut(state)) {
      void forget(userId).catch(onFailure);
    } else {
      save();
    }
    return restored;
  };
}
