import {
  addBreadcrumb,
  captureException,
  captureMessage,
  LOGGER_SCRIPT_WARNING,
} from "@/actions/crash_reports";
import { addAppStateListener } from "@/platform/app_state";
import { addConnectivityListener, isConnected } from "@/platform/connectivity";
import { keyValueStore } from "@/platform/key_value_store";
import { askBeforeLeaving } from "@/platform/leave_guard";
import { addPageMessageListener, becomeOnlyWriter, tellOtherPages } from "@/platform/page_lock";
import { createAppStore } from "@/shell/create_store";
import { SAVE_DRAFTS } from "@/state/constants/composer";
import { AppEventEmitter } from "@/utils/app_event_emitter";

/** The store of the running app, over what the device provides. */
export const store = createAppStore({
  keyValueStore,
  crashReporter: {
    addBreadcrumb,
    captureMessage: (message) => captureMessage(message, LOGGER_SCRIPT_WARNING, store),
    captureException(error) {
      console.error(error);
      if (error instanceof Error) captureException(error, LOGGER_SCRIPT_WARNING, store);
    },
  },
  detectNetwork: (onChange) => {
    onChange(isConnected());
    addConnectivityListener(onChange);
  },
  onHidden: (callback) => {
    addAppStateListener((state) => {
      if (state === "background") {
        // What is being written must be in the state when the state is saved.
        AppEventEmitter.emit(SAVE_DRAFTS);
        callback();
      }
    });
  },
  askBeforeLeaving,
  becomeOnlyWriter,
  tellOtherPages,
  addPageMessageListener,
});
