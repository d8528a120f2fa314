import { legacy_createStore, type Store } from "redux";

import { noteNews } from "@/actions/late_answers";
import { networkStatusChangedAction } from "@/actions/session/device";
import { setSiteUrl } from "@/client/download_headers";
import { General } from "@/model/constants/general";
import type { NoteStore } from "@/platform/storage/types/note_store";
import type { TabNotes } from "@/platform/storage/types/tab_notes";
import type { TextLog } from "@/platform/storage/types/text_log";
import { getConfig } from "@/selectors/general";
import type { AppMiddleware, Dispatched } from "@/shell/middleware/app_middleware";
import type { CrashReporter } from "@/shell/middleware/crash_reporter";
import { createMessageRetention, keepRecent } from "@/shell/middleware/message_retention";
import { createSentryMiddleware } from "@/shell/middleware/sentry_middleware";
import { createThunkMiddleware } from "@/shell/middleware/thunk_middleware";
import { offlineMiddleware } from "@/shell/outbox/offline_middleware";
import { createOfflineReducer } from "@/shell/outbox/offline_reducer";
import { layOver } from "@/shell/persistence/lay_over";
import { createOwnWork } from "@/shell/persistence/own_work";
import { createPersistence } from "@/shell/persistence/persistence";
import { createPurges } from "@/shell/persistence/purges";
import { undoQueuedDeletions } from "@/shell/persistence/queued_deletions";
import { selectSaved } from "@/shell/persistence/saved_copy";
import { PERSIST_REHYDRATE } from "@/state/action_types/outbox";
import { isBatch } from "@/state/batch_actions";
import { rootReducer } from "@/state/reducers/root";
import type { ActionRecord, BatchRecord, Dispatch, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/** What the store needs of the device and of the app around it. */
export interface StoreFacilities {
  savedChanges: TextLog;
  notes: NoteStore;
  tabNotes: TabNotes;
  crashReporter: CrashReporter;
  /** Calls back at once and on each change. */
  detectNetwork: (onChange: (isOnline: boolean) => void) => void;
  /** Calls back at once and on each change. */
  followAppState: (onChange: (isInFront: boolean) => void) => void;
  askBeforeLeaving: (hasUnsavedWork: () => boolean) => void;
  tellOtherPages: (message: string) => void;
  addPageMessageListener: (listener: (message: string) => void) => void;
  /** Lets the other pages know that this one is at some work. */
  takeTurn: (name: string, work: () => Promise<void>) => Promise<void>;
  /** Resolves once the work is done, or its page has been closed. */
  whenNobodyIsAt: (name: string) => Promise<void>;
  /** Tells the user that what they write can't be kept. */
  warnOfLoss: () => void;
}

export interface AppStore extends Omit<Store<StoreState, ActionRecord | BatchRecord>, "dispatch"> {
  dispatch: Dispatch;
  /** Resolves once the saved state is back; the app starts from it. */
  restored: Promise<void>;
  /** Resolves once nothing of an ended session is left in the state. */
  whenPurged: () => Promise<void>;
  /** Signs out because of what another page has done. */
  followLogout: () => void;
  /** Drops what was saved of somebody who is not signed in any more. */
  dropState: () => Promise<void>;
}

/** A restored state passes the reducers, which complete what an older copy lacks. */
const reducer = createOfflineReducer((state, record) => {
  const isRestored = state && !isBatch(record) && record.type === PERSIST_REHYDRATE;
  return rootReducer(isRestored ? layOver(state, record.payload, 2) : state, record);
});

/** What a page tells the others when the user has gone from it. */
const LEFT = "left";

/**
 * What an operation changes step by step is told once, when it returns: each time all views look for what concerns
 * them. It can't wait any longer, as a text field must have its new text back before the key is done with.
 */
function collectNews(store: Pick<Store, "subscribe">) {
  const listeners = new Set<() => void>();
  let operations = 0;
  let hasNews = false;
  const tell = () => {
    if (operations > 0 || !hasNews) {
      return;
    }
    hasNews = false;
    for (const listener of [...listeners]) {
      listener();
    }
  };
  store.subscribe(() => {
    hasNews = true;
    tell();
  });
  return {
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
    during<Result>(operation: () => Result): Result {
      operations += 1;
      try {
        return operation();
      } finally {
        operations -= 1;
        tell();
      }
    },
  };
}

export function createAppStore(facilities: StoreFacilities): AppStore {
  const { savedChanges, crashReporter } = facilities;
  const store = legacy_createStore(reducer);
  const { getState } = store;
  const { subscribe, during } = collectNews(store);

  function dispatch<Result>(operation: Operation<Result>): Result;
  function dispatch<Sent extends ActionRecord | BatchRecord>(record: Sent): Sent;
  function dispatch(dispatched: Dispatched): unknown {
    return during(() => send(dispatched));
  }

  const middleware: AppMiddleware[] = [
    offlineMiddleware,
    createThunkMiddleware(crashReporter),
    createSentryMiddleware(crashReporter),
    createMessageRetention(crashReporter),
  ];
  const send = middleware.reduceRight<(dispatched: Dispatched) => unknown>(
    (next, step) => step({ dispatch, getState })(next),
    (record) => {
      if (typeof record === "function") {
        return record;
      }
      noteNews(record);
      return store.dispatch(record);
    },
  );

  const onFailure = crashReporter.captureException;
  const followOwnWork = createOwnWork({ ...facilities, dispatch, getState, onFailure });
  const persistence = createPersistence({
    log: savedChanges,
    getSaved: () => selectSaved(keepRecent(undoQueuedDeletions(getState()))),
    onFailure,
  });

  const { check, ...purges } = createPurges({ dispatch, getState, persistence });

  store.subscribe(() => {
    setSiteUrl(getConfig(getState()).SiteURL ?? "");
    void followOwnWork();
    check();
    persistence.saveSoon();
  });

  let isShown = false;
  facilities.addPageMessageListener((message) => {
    if (message === LEFT && isShown) {
      persistence.takeOver();
    }
  });
  facilities.detectNetwork((isOnline) => dispatch(networkStatusChangedAction(isOnline)));
  facilities.followAppState((isInFront) => {
    isShown = isInFront;
    if (isInFront) {
      persistence.takeOver();
    } else {
      persistence.saveNow();
      facilities.tellOtherPages(LEFT);
    }
  });
  facilities.askBeforeLeaving(() => getState().offline.outbox.length > 0);

  async function restore(): Promise<void> {
    const payload = await persistence.restore();
    try {
      dispatch({ type: PERSIST_REHYDRATE, payload });
    } catch (error) {
      crashReporter.captureException(error);
    }
    await followOwnWork();
    dispatch({ type: General.STORE_REHYDRATION_COMPLETE });
    persistence.start();
  }

  return { ...store, ...purges, dispatch, subscribe, restored: restore() };
}
