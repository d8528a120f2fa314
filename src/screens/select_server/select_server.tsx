/*
 * Connects to the saved server address and leads on to the sign-in, or to an offer to upgrade the
 * app first. An attempt pings the server, checks its version and loads its configuration; each
 * step starts only if the one before it brought no error. The attempt begins with the button or,
 * where no other server is allowed, by itself. Leaving the screen is not done by the attempt: an
 * effect waits until it is marked as connected and the configuration is in the store.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { setLastUpgradeCheck } from "@/actions/session/app";
import { getClientConfig, getPing, resetPing, setServerVersion } from "@/actions/session/server";
import { handleServerUrlChanged } from "@/actions/session/session";
import { endFormerSessions } from "@/client/credentials";
import { Vadivi4 } from "@/client/vadivi4";
import { ErrorLabel, type ShownError } from "@/components/error_label";
import { LocalizedText } from "@/components/localized_text";
import { isOnTop, Navigator } from "@/components/navigator/navigator";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { GlobalStyles } from "@/components/sign_in/global_styles";
import { SignInButton } from "@/components/sign_in/sign_in_button";
import { SignInPage } from "@/components/sign_in/sign_in_page";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { checkUpgradeType, isUpgradeAvailable, type UpgradeType } from "@/model/client_upgrade";
import { isValidUrl } from "@/model/links/url_utils";
import { isServerTooOld } from "@/model/server_version";
import { BuildConfig } from "@/platform/build_config";
import { addAppStateListener } from "@/platform/device/app_state";
import { addConnectivityListener } from "@/platform/network/connectivity";
import { dismissKeyboard } from "@/platform/views/keyboard";
import { getClientUpgradeInfo } from "@/selectors/client_upgrade";
import { getConfig } from "@/selectors/general";
import { Telemetry } from "@/utils/telemetry";
import { getServerAddress, offersSingleSignOn } from "./server_address";

/**
 * The button is there only while idle. "connected" still shows the connecting text, until the next
 * screen takes over.
 */
type Attempt = "idle" | "connecting" | "connected";

/** Connects to the server that this installation belongs to and goes on to the sign-in once it has answered. */
export function SelectServer({ allowOtherServers = true }: ScreenProps["SelectServer"]) {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const { formatMessage } = useFormatter();
  const screen = useScreen();
  // Taken once: a saved address that is restored later must not change where an attempt under way leads.
  const [address] = useState(() => getState().views.selectServer.serverUrl);
  const [attempt, setAttempt] = useState<Attempt>("idle");
  const [error, setError] = useState<ShownError>();
  // Marks the attempt that counts. After each wait an attempt compares its own symbol with this
  // one, and one that has been replaced or has outlived the screen changes nothing more here.
  const running = useRef<symbol>(undefined);
  const hasConfig = useSelector((state) => Object.keys(getConfig(state)).length > 0);

  /** Where there is but one server, nobody needs to come back here. */
  const goToSignIn = () => {
    // Read from the store at the time of the call, as this also runs later, when the upgrade
    // screen closes.
    const hasChoice = offersSingleSignOn(getConfig(getState()));
    dispatch(resetPing());
    const open = BuildConfig.AutoSelectServerUrl ? Navigator.resetTo : screen.push;
    void open({
      screen: hasChoice ? "LoginOptions" : "Login",
      title: hasChoice
        ? { id: "mobile.routes.loginOptions", defaultMessage: "Login Chooser" }
        : { id: "mobile.routes.login", defaultMessage: "Login" },
      navigatorStyle: { barHidden: BuildConfig.AutoSelectServerUrl },
    });
  };

  const connect = async () => {
    dismissKeyboard();
    const url = getServerAddress(address);
    // Refused before the attempt is marked as begun, so the button stays and can be pressed again.
    if (!isValidUrl(url)) {
      const defaultMessage = "URL must start with http:// or https://";
      setError({ intl: { id: "mobile.server_url.invalid_format", defaultMessage } });
      return;
    }
    // A symbol is unique even for the same address, so two attempts at one server are still told
    // apart. The text would not do.
    const id = Symbol(url);
    running.current = id;
    setAttempt("connecting");
    setError(undefined);
    let failure: ShownError | undefined = (await ping(url)).error;
    if (failure && running.current === id) {
      // Servers without a certificate speak plain http.
      failure = (await ping(url.replace("https:", "http:"))).error;
    }
    // The version and the configuration are worth asking for only once a ping has been answered.
    if (!failure && running.current === id) {
      failure = await meetServer();
    }
    // The error and the attempt are set together: a failure brings back the button with the
    // message under it, and success clears the message.
    if (running.current === id) {
      setError(failure);
      setAttempt(failure ? "idle" : "connected");
    }
  };

  // The client and the store both get the address before the request goes out, because the ping
  // takes no address of its own.
  const ping = (url: string) => {
    Vadivi4.setUrl(url);
    dispatch(handleServerUrlChanged(url));
    return dispatch(getPing());
  };

  // Runs after a ping that was answered, and takes the address from the client, which holds the
  // one that was pinged last.
  const meetServer = async (): Promise<ShownError | undefined> => {
    await endFormerSessions(Vadivi4.getUrl());
    const version = Vadivi4.getServerVersion();
    // A server that is too old ends the attempt here, before its version is stored or its
    // configuration is loaded. The text returned is shown like any other failure.
    if (isServerTooOld(version)) {
      return formatMessage({ id: "mobile.server_upgrade.description" }).trim();
    }
    dispatch(setServerVersion(version));
    return (await dispatch(getClientConfig())).error;
  };

  // An effect event, so the listeners set up once on mount still see the current attempt. Not
  // being idle keeps a second attempt from starting beside the first.
  const connectByItself = useEffectEvent(() => {
    if (attempt === "idle" && !allowOtherServers && address) {
      void connect();
    }
  });
  // Also after a failure, and for those who come back to this screen.
  const connectAgain = useEffectEvent(() => {
    // The listeners stay while the sign-in lies over this screen, where the attempt is idle again.
    // Without this check, coming back to the app would connect anew behind the sign-in.
    if (isOnTop(screen.componentId)) {
      connectByItself();
    }
  });
  useEffect(() => {
    Telemetry.end(["start:select_server_screen"]);
    Telemetry.save();
    connectByItself();
    const listeners = [
      addConnectivityListener((isConnected) => isConnected && connectAgain()),
      addAppStateListener((state) => state === "active" && connectAgain()),
    ];
    return () => {
      // An answer that comes after the screen has gone finds no attempt that matches its own.
      running.current = undefined;
      for (const stop of listeners) {
        stop();
      }
    };
  }, []);

  // Needs both: a configuration may be held from before, when nothing has been connected yet. The
  // effect below acts when this turns true, not at each render.
  const isReady = attempt === "connected" && hasConfig;
  // Closing the offer goes on to the sign-in, so the way forward isn't lost by returning early
  // below.
  const offerUpgrade = (upgradeType: UpgradeType) =>
    screen.push({
      screen: "ClientUpgrade",
      title: { id: "mobile.client_upgrade", defaultMessage: "Update App" },
      navigatorStyle: { barHidden: BuildConfig.AutoSelectServerUrl },
      passProps: { upgradeType, closeAction: goToSignIn },
    });
  // The check is noted as made before its outcome is known. If an upgrade is offered, the sign-in
  // must not be opened as well, or two screens would come at once.
  useEffect(() => {
    if (!isReady) {
      return;
    }
    if (BuildConfig.EnableMobileClientUpgrade) {
      dispatch(setLastUpgradeCheck());
      const { currentVersion, minVersion, latestVersion } = getClientUpgradeInfo(getState());
      const upgradeType = checkUpgradeType(currentVersion, minVersion, latestVersion);
      if (isUpgradeAvailable(upgradeType)) {
        offerUpgrade(upgradeType);
        return;
      }
    }
    goToSignIn();
  }, [isReady]);
  // Makes the screen usable for those who come back: the button returns, and since isReady falls
  // to false, the next success can lead on again.
  useScreenEvents({ didDisappear: () => setAttempt("idle") });

  return (
    <SignInPage isBranded>
      {attempt === "idle" ? (
        <SignInButton
          isRounded
          text={{ id: "mobile.components.select_server_view.connect", defaultMessage: "Connect" }}
          onPress={() => void connect()}
          style={{ marginVertical: 16 }}
        />
      ) : (
        <LocalizedText
          id="mobile.components.select_server_view.connecting"
          defaultMessage="Connecting to Server..."
          style={[GlobalStyles.roundedButtonText, { marginTop: 16, marginBottom: 16 }]}
        />
      )}
      <ErrorLabel error={error} textStyle={{ color: "#ffffff", textAlign: "center" }} />
    </SignInPage>
  );
}
