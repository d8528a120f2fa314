import { addAppStateListener } from "@/platform/app_state";
import { addConnectivityListener, isConnected } from "@/platform/connectivity";
import { keyValueStore } from "@/platform/key_value_store";
import { askBeforeLeaving } from "@/platform/leave_guard";
import { addPageMessageListener, becomeOnlyWriter, tellOtherPages } from "@/platform/page_lock";
import { createAppStore } from "@/shell/create_store";
import { silentCrashReporter } from "@/shell/silent_crash_reporter";

/** The store of the running app, over what the device provides. */
export const store = createAppStore({
  keyValueStore,
  crashReporter: silentCrashReporter,
  detectNetwork: (onChange) => {
    onChange(isConnected());
    addConnectivityListener(onChange);
  },
  onHidden: (callback) => {
    addAppStateListener((state) => state === "background" && callback());
  },
  askBeforeLeaving,
  becomeOnlyWriter,
  tellOtherPages,
  addPageMessageListener,
});
