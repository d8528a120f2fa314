import { AppEventEmitter } from "@/model/app_event_emitter";
import { SAVE_DRAFTS } from "@/model/constants/composer";
import { addAppStateListener } from "@/platform/device/app_state";
import { askBeforeLeaving } from "@/platform/device/leave_guard";
import { addPageMessageListener, becomeOnlyWriter, tellOtherPages } from "@/platform/device/page_lock";
import { addConnectivityListener, isConnected } from "@/platform/network/connectivity";
import { keyValueStore } from "@/platform/storage/key_value_store";
import {
  addBreadcrumb,
  captureException,
  captureMessage,
  LOGGER_SCRIPT_WARNING,
} from "@/shell/crash_reports";
import { createAppStore } from "@/shell/create_store";

/** The store of the running app, over what the device provides. */
export const store = createAppStore({
  keyValueStore,
  crashReporter: {
    addBreadcrumb,
    captureMessage: (message) => captureMessage(message, LOGGER_SCRIPT_WARNING, store),
    captureException(error) {
      console.error(error);
      if (error instanceof Error) {
        captureException(error, LOGGER_SCRIPT_WARNING, store);
      }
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
