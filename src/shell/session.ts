import { close } from "@/actions/live/websocket";
import { getMe } from "@/actions/people/users";
import { keepWritten } from "@/actions/session/left_forms";
import { loadRetentionPolicy, loadServerConfig } from "@/actions/session/server";
import { abandonLogin, loadMe } from "@/actions/session/session";
import { reportUnsentWork } from "@/actions/session/unsent_work";
import {
  type AppCredentials,
  addSessionListener,
  findUser,
  getAppCredentials,
  isSessionOwn,
  leaveSession,
} from "@/client/credentials";
import { ProcessFlags } from "@/client/process_flags";
import { Vadivi4 } from "@/client/vadivi4";
import { Alert, closeAlerts } from "@/components/alert_host/alert";
import { Navigator } from "@/components/navigator/navigator";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { RequestStatus } from "@/model/constants/request_status";
import { addAppStateListener } from "@/platform/device/app_state";
import { shareBridge } from "@/platform/files/share_bridge";
import { expectTyping } from "@/platform/views/typing";
import { getCurrentUserId } from "@/selectors/common";
import { getConfig, getCurrentUrl } from "@/selectors/general";
import type { AppStore } from "@/shell/create_store";
import { removeTraces } from "@/shell/traces";
import { GeneralTypes } from "@/state/action_types/general";

const REPLACED = {
  id: "mobile.session_replaced",
  defaultMessage:
    "Somebody else has signed in in another window, so you have been signed out here. What you have written is kept until you come back.",
};

/** Resolves to the credentials of the user who is signed in, once the state is that user's too. */
export async function findSession(store: AppStore): Promise<AppCredentials | undefined> {
  const [credentials] = await Promise.all([getAppCredentials(), store.restored]);
  const userId = getCurrentUserId(store.getState());
  if (!credentials) {
    // The last user may have closed the page before everything was gone.
    void removeTraces();
  }
  if (userId && userId !== Vadivi4.userId) {
    await store.dropState();
  }
  if (credentials && !userId && (await store.dispatch(getMe())).error?.status_code === 401) {
    // The page was closed while it signed out.
    return (await leaveSession()) ? findSession(store) : undefined;
  }
  if (credentials && !getCurrentUrl(store.getState())) {
    store.dispatch({ type: GeneralTypes.RECEIVED_APP_CREDENTIALS, data: { url: credentials.server } });
  }
  return credentials;
}

interface SessionHandlers {
  /** Shows the first screen: of the user who is signed in, or the sign-in. */
  launchEntry: () => void;
  /** To be called again whenever the state has been reset. */
  reportDevice: () => void;
}

/** Has this page go by the session that holds for all of them. */
export function followSession(store: AppStore, { launchEntry, reportDevice }: SessionHandlers): void {
  const { dispatch, getState } = store;

  /** From the end of a session until the next first screen, with whoever is signed in by then. */
  let leaving: { userId: string; nextUserId: Promise<string | undefined>; hasNews: boolean } | undefined;
  let turn = new AbortController();

  /** What this page does about its session, until it does the next. */
  function takeTurn(): AbortSignal {
    turn.abort();
    turn = new AbortController();
    return turn.signal;
  }

  /** With all that was told or asked over them. */
  function leaveScreens(): void {
    expectTyping();
    closeAlerts();
    Navigator.dismissInAppNotification();
    void Navigator.resetTo({ screen: "Root", navigatorStyle: { barHidden: true } });
  }

  /** Starts anew with whoever is signed in. */
  async function restart(): Promise<void> {
    const signal = takeTurn();
    leaving = undefined;
    leaveScreens();
    if (await findSession(store)) {
      await dispatch(loadServerConfig());
      await dispatch(loadMe());
      dispatch(loadRetentionPolicy(getConfig(getState())));
    }
    if (!signal.aborted) {
      reportDevice();
      launchEntry();
    }
  }

  async function takeOver(): Promise<void> {
    if (!ProcessFlags.appStarted) {
      await findSession(store);
    }
    // Otherwise the first screen that opens is that user's.
    if (ProcessFlags.appStarted) {
      await restart();
    }
  }

  function leave() {
    const { userId } = Vadivi4;
    leaving = { userId, nextUserId: leaveSession(), hasNews: false };
    return leaving;
  }

  /** The session of this page has ended, for whatever reason. */
  async function onLogout(): Promise<void> {
    const left = leaving ?? leave();
    const signal = takeTurn();
    void dispatch(close());
    // An app that is still starting opens its first screen by itself.
    const { appStarted } = ProcessFlags;
    if (appStarted) {
      leaveScreens();
    }
    let [nextUserId] = await Promise.all([left.nextUserId, store.whenPurged()]);
    while (left.hasNews) {
      left.hasNews = false;
      nextUserId = (await findUser())?.userId;
    }
    if (signal.aborted) {
      return;
    }
    leaving = undefined;
    const { userId } = left;
    if (nextUserId && (!userId || nextUserId === userId)) {
      await takeOver();
      return;
    }
    reportDevice();
    if (appStarted) {
      launchEntry();
    }
    if (nextUserId) {
      Alert.alert("", REPLACED);
    } else {
      void Promise.allSettled([removeTraces(), shareBridge.forget()]);
    }
  }

  async function onChange(): Promise<void> {
    const found = leaving ? undefined : await findUser();
    if (leaving) {
      leaving.hasNews = true;
      return;
    }
    if (!found) {
      return;
    }
    const nextUserId = found.userId;
    const userId = getCurrentUserId(getState());
    const { status } = getState().requests.users.login;
    if (status === RequestStatus.STARTED || isSessionOwn()) {
      const isGivenUp = status === RequestStatus.FAILURE ? nextUserId : found.isNew && !nextUserId;
      if (isGivenUp) {
        dispatch(abandonLogin());
      }
    } else if (userId && userId !== nextUserId) {
      dispatch(keepWritten());
      store.followLogout();
    } else if (!userId && nextUserId !== Vadivi4.userId && (found.isNew || Vadivi4.userId)) {
      await takeOver();
    }
  }

  let hasEnded = false;
  store.subscribe(() => {
    const wasOver = hasEnded;
    hasEnded = getState().requests.users.logout.status === RequestStatus.SUCCESS;
    if (hasEnded && !wasOver && !leaving) {
      leave();
    }
  });
  AppEventEmitter.on("NAVIGATION_RESET", onLogout);
  AppEventEmitter.on("RESTART_APP", restart);
  addSessionListener(onChange);
  dispatch(reportUnsentWork());
  // A page that slept may have missed it.
  addAppStateListener((state) => state === "active" && onChange());
}
