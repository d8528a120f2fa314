import "@/client/transport";
import { setDeepLinkURL } from "@/actions/session/app";
import { loadMe } from "@/actions/session/session";
import { type AppCredentials, getAppCredentials } from "@/client/credentials";
import { ProcessFlags } from "@/client/process_flags";
import { Vadivi4 } from "@/client/vadivi4";
import { Alert, closeAlert } from "@/components/alert_host/alert";
import { Navigator, openScreens } from "@/components/navigator/navigator";
import { getLocalizedMessage } from "@/i18n/translations";
import { loadMediaTypes } from "@/model/files/file_extensions";
import { setLocalizeFunction } from "@/model/people/user_utils";
import { registerServiceWorker } from "@/platform/device/service_worker";
import { getLaunchUrl } from "@/platform/device/urls";
import { shareBridge } from "@/platform/files/share_bridge";
import { afterInteractions } from "@/platform/views/interactions";
import { getCurrentLocale } from "@/selectors/common";
import { loadEmojiSearch } from "@/selectors/emoji_search";
import { followLanguage, shownLocale } from "@/shell/app_language";
import { captureException, initializeSentry, LOGGER_EXTENSION } from "@/shell/crash_reports";
import type { AppStore } from "@/shell/create_store";
import { checkIfDeviceIsTrusted, handleAuthentication, isAppLocked } from "@/shell/device_gate";
import { followLifecycle } from "@/shell/lifecycle";
import { handleManagedConfig, ManagedConfig } from "@/shell/managed_config";
import { startPushNotifications } from "@/shell/push_notifications";
import { loadLaterScreens } from "@/shell/screen_registry";
import { findSession } from "@/shell/session";
import { startTelemetry } from "@/shell/telemetry_report";
import { Telemetry } from "@/utils/telemetry";
import { toError } from "@/utils/to_error";

const FULL_SCREEN = { barHidden: true, screenBackgroundColor: "transparent" };

const startOnSelectServer = () =>
  void Navigator.resetTo({
    screen: "SelectServer",
    navigatorStyle: FULL_SCREEN,
    passProps: { allowOtherServers: ManagedConfig.allowOtherServers },
  });

const startOnChannel = (skipMetrics = false) =>
  Navigator.resetTo({ screen: "Channel", navigatorStyle: FULL_SCREEN, passProps: { skipMetrics } });

/** Opens the app's first screen, also after a logout and a restart. The session may have ended while that was prepared. */
function launchEntry({ dispatch }: AppStore): void {
  Telemetry.start(["start:select_server_screen", "start:channel_screen"]);
  if (Vadivi4.getToken()) {
    void dispatch(loadMe());
    void startOnChannel();
  } else {
    startOnSelectServer();
  }
  Telemetry.startSinceLaunch(["start:splash_screen"]);
  ProcessFlags.appStarted = true;
}

const reportShareCrash = (store: AppStore) => (error: unknown) =>
  captureException(toError(error), LOGGER_EXTENSION, store);

/** Shows what another app shares before anything else; the app's own screens follow. */
function startOnShare(store: AppStore, goOn: () => void): void {
  void Navigator.resetTo({
    screen: "SharePost",
    passProps: { onClose: goOn, onCrash: reportShareCrash(store) },
  });
  ProcessFlags.appStarted = true;
}

/** What is shared while the app runs lies over its screens. */
function showShared(store: AppStore): void {
  if (!openScreens.get().some(({ name }) => name === "SharePost")) {
    Navigator.showModal({
      screen: "SharePost",
      passProps: { onClose: () => void Navigator.dismissModal(), onCrash: reportShareCrash(store) },
    });
  }
}

async function followLaunchLink({ dispatch, whenPurged }: AppStore): Promise<void> {
  const url = await getLaunchUrl();
  // A session that has ended meanwhile takes all that the state has with it.
  await whenPurged();
  dispatch(setDeepLinkURL(url ?? ""));
}

async function runLaunchStep(store: AppStore, credentials?: AppCredentials): Promise<void> {
  const { dispatch } = store;
  await dispatch(handleManagedConfig(credentials !== undefined));
  const { enabled, inAppPinCode, jailbreakProtection } = ManagedConfig;
  // The first screen opens under the cover that the gate takes away.
  isAppLocked.set(enabled && inAppPinCode);
  await followLaunchLink(store);
  const goOn = () => launchEntry(store);
  if (await shareBridge.isOpened()) {
    startOnShare(store, goOn);
  } else {
    goOn();
  }
  if (enabled && jailbreakProtection) {
    void dispatch(checkIfDeviceIsTrusted());
  }
  if (enabled && inAppPinCode) {
    await dispatch(handleAuthentication());
  }
}

const LONGEST_RESTORE_MS = 10_000;

const STORAGE_SILENT = {
  id: "mobile.storage_silent",
  defaultMessage:
    "What this app has saved on your device can't be read yet. If this lasts, restart the browser or the device.",
};

/** Some storages never answer. Without theirs there is no start: what is saved must not be taken for gone. */
async function explainSilence({ restored }: AppStore): Promise<void> {
  let alertId = 0;
  const timer = setTimeout(() => {
    alertId = Alert.alert("", STORAGE_SILENT);
  }, LONGEST_RESTORE_MS);
  await restored;
  clearTimeout(timer);
  closeAlert(alertId);
}

export async function launch(store: AppStore): Promise<void> {
  initializeSentry();
  startTelemetry(store.getState);
  setLocalizeFunction(
    (id, defaultText) => getLocalizedMessage(getCurrentLocale(store.getState()), id) ?? defaultText,
  );
  void explainSilence(store);
  const session = findSession(store);
  startPushNotifications(store, session);
  followLifecycle(store, () => launchEntry(store));
  const credentials = await session;
  await followLanguage(store);
  await runLaunchStep(store, credentials);
  shareBridge.listen(() => showShared(store));
  // What the worker keeps for later must not hold up the first screen.
  afterInteractions(async () => {
    await Promise.all([loadLaterScreens(), loadEmojiSearch(), loadMediaTypes()]);
    const keepFiles = () => void registerServiceWorker();
    keepFiles();
    shownLocale.subscribe(keepFiles);
  });
}

/** For a system that shows the app anew while its process still lives. Another app may have asked for it. */
export async function relaunch(store: AppStore): Promise<void> {
  const credentials = await getAppCredentials();
  if (await shareBridge.isOpened()) {
    await runLaunchStep(store, credentials);
  } else if (credentials) {
    await startOnChannel(true);
    await followLaunchLink(store);
  } else {
    startOnSelectServer();
  }
}
