/*
 * Turns what happens outside the store, such as window changes, app state, opened links, managed
 * configuration and uncaught errors, into dispatches. One call sets it up: the session is followed
 * first, the device is reported once, and listeners bring the later changes. Going to the
 * background notes the time and sets the lock by the current configuration. Any other state uses
 * that time to tell handleAuthentication whether the absence was long, or drops the lock when no
 * passcode is demanded.
 */
import { selectDefaultChannel } from "@/actions/channels/channel_view";
import { setAppState, setDeepLinkURL, startDataCleanup } from "@/actions/session/app";
import { setDeviceAsTablet, setDeviceDimensions, setDeviceOrientation } from "@/actions/session/device";
import { configureAnalytics } from "@/client/analytics";
import { getAppCredentials } from "@/client/credentials";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { addAppStateListener, getAppState } from "@/platform/device/app_state";
import { isTablet } from "@/platform/device/device_info";
import { addManagedConfigListener } from "@/platform/device/managed_configuration";
import type { AppStateName } from "@/platform/device/types/app_state";
import { setUncaughtErrorHandler } from "@/platform/device/uncaught_errors";
import { addUrlListener } from "@/platform/device/urls";
import { addWindowSizeListener, getWindowSize } from "@/platform/views/window_size";
import type { AppStore } from "@/shell/create_store";
import { handleAuthentication, isAppLocked } from "@/shell/device_gate";
import { handleError } from "@/shell/error_handler";
import { handleManagedConfig, ManagedConfig } from "@/shell/managed_config";
import { handleServerVersion } from "@/shell/server_upgrade";
import { followSession } from "@/shell/session";

/** Whoever comes back sooner has hardly put the device down. */
const TRUSTED_ABSENCE_MS = 5000;

/**
 * Evaluated anew at each call, because handleManagedConfig changes ManagedConfig in place while
 * the app runs.
 */
const isGuarded = () => ManagedConfig.enabled && ManagedConfig.inAppPinCode;

/** Answers what happens to the app as a whole, from now until the process ends. */
export function followLifecycle(store: AppStore, launchEntry: () => void): void {
  const { dispatch } = store;
  // Zero until the first background, so a return without one counts as a very long absence.
  let inBackgroundSince = 0;

  function reportWindowSize(): void {
    const { height, width } = getWindowSize();
    dispatch(setDeviceAsTablet(isTablet()));
    // A square window, say 800 by 800, counts as landscape.
    dispatch(setDeviceOrientation(height > width ? "PORTRAIT" : "LANDSCAPE"));
    dispatch(setDeviceDimensions(height, width));
  }

  /** To be called again whenever the state has been reset. */
  function reportDevice(): void {
    reportWindowSize();
    void dispatch(setAppState(getAppState() === "active"));
  }

  function onAppStateChange(state: AppStateName): void {
    void dispatch(setAppState(state === "active"));
    if (state === "background") {
      inBackgroundSince = Date.now();
      // Covered now, so that not even the first moment after the return shows anything.
      isAppLocked.set(isGuarded());
      dispatch(startDataCleanup());
    } else if (isGuarded()) {
      // Left at 10,000 ms, a return at 14,999 passes false and one at 15,000 passes true.
      void dispatch(handleAuthentication(Date.now() - inBackgroundSince >= TRUSTED_ABSENCE_MS));
    } else {
      // The lock may still be set from a time when the configuration demanded a passcode.
      isAppLocked.set(false);
    }
  }

  followSession(store, { launchEntry, reportDevice });
  AppEventEmitter.on("config_changed", configureAnalytics);
  AppEventEmitter.on("server_version_changed", (version) => dispatch(handleServerVersion(version)));
  AppEventEmitter.on("switch_to_default_channel", (teamId) => dispatch(selectDefaultChannel(teamId)));

  reportDevice();
  addWindowSizeListener(reportWindowSize);
  addAppStateListener(onAppStateChange);
  addUrlListener((url) => dispatch(setDeepLinkURL(url)));
  addManagedConfigListener(async () => {
    // Looked up at each change, since whether credentials exist decides if the owner's server and
    // name are taken over.
    const credentials = await getAppCredentials();
    await dispatch(handleManagedConfig(credentials !== undefined));
  });
  setUncaughtErrorHandler((error, isFatal) => dispatch(handleError(error, isFatal)));
}
