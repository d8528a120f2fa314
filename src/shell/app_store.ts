/*
 * Creates the app's single store as soon as the module is loaded, and hands it what the device
 * provides: storage, network, app state, other pages, crash reports and alerts. The store's code
 * thus reaches the platform through these arguments. The two that follow the device first report
 * how things stand now and then each change.
 */
import { Alert } from "@/components/alert_host/alert";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { addAppStateListener, getAppState } from "@/platform/device/app_state";
import { askBeforeLeaving } from "@/platform/device/leave_guard";
import {
  addPageMessageListener,
  takeTurn,
  tellOtherPages,
  whenNobodyIsAt,
} from "@/platform/device/other_pages";
import { addConnectivityListener, isConnected } from "@/platform/network/connectivity";
import { notes } from "@/platform/storage/note_store";
import { tabNotes } from "@/platform/storage/tab_notes";
import { savedChanges } from "@/platform/storage/text_log";
import {
  addBreadcrumb,
  captureException,
  captureMessage,
  LOGGER_SCRIPT_WARNING,
} from "@/shell/crash_reports";
import { createAppStore } from "@/shell/create_store";

const STORAGE_FULL = {
  id: "mobile.storage_full",
  defaultMessage:
    "Your device has no room to keep what you write. Send it before you close this app, or it will be lost.",
};

/**
 * Outside the store, so the warning comes once in a run of the app, however often a write fails.
 */
let isWarned = false;

/** The store of the running app, over what the device provides. */
export const store = createAppStore({
  savedChanges,
  notes,
  tabNotes,
  crashReporter: {
    addBreadcrumb,
    // Names `store` inside its own initializer, which works because the function runs later: a
    // call before `createAppStore` has returned would throw.
    captureMessage: (message) => captureMessage(message, LOGGER_SCRIPT_WARNING, store),
    captureException(error) {
      console.error(error);
      // Anything can be thrown. The console gets all of it, the crash report only real errors.
      if (error instanceof Error) {
        captureException(error, LOGGER_SCRIPT_WARNING, store);
      }
    },
  },
  detectNetwork: (onChange) => {
    onChange(isConnected());
    addConnectivityListener(onChange);
  },
  followAppState: (onChange) => {
    onChange(getAppState() === "active");
    addAppStateListener((state) => {
      if (state === "background") {
        // What is being written must be in the state when the state is saved.
        AppEventEmitter.emit("save_drafts");
      }
      onChange(state === "active");
    });
  },
  askBeforeLeaving,
  tellOtherPages,
  addPageMessageListener,
  takeTurn,
  whenNobodyIsAt,
  warnOfLoss: () => {
    if (!isWarned) {
      isWarned = true;
      Alert.alert("", STORAGE_FULL);
    }
  },
});
