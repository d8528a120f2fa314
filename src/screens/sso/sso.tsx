/*
 * Signs the user in through web pages and turns the session they end with into a session of the
 * app. Old cookies are cleared first, then the pages are shown, and each answer from an end page
 * is read for a token or a refusal. A token starts the takeover, which loads the local data,
 * completes the login and moves on to a channel. An error replaces everything else on the screen,
 * and nothing here clears it again.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { View } from "react-native";
import {
  abandonLogin,
  endHiddenSession,
  handleSuccessfulLogin,
  setStoreFromLocalData,
} from "@/actions/session/session";
import { Vadivi4 } from "@/client/vadivi4";
import { ErrorLabel, type ShownError } from "@/components/error_label";
import { Loading } from "@/components/loading";
import { LocalizedText } from "@/components/localized_text";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { SignInButton } from "@/components/sign_in/sign_in_button";
import { useGoToChannel } from "@/components/sign_in/use_go_to_channel";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { BuildConfig } from "@/platform/build_config";
import { clearCookies } from "@/platform/network/cookies";
import { afterInteractions } from "@/platform/views/interactions";
import { SignOnPages } from "@/platform/views/sign_on_pages";
import type { SignOnAnswer } from "@/platform/views/types/sign_on_pages";
import { getConfig } from "@/selectors/general";
import { UNCRAMP_PAGE } from "./cramped_pages";
import { isPage, readAnswer, SIGN_ON_PATHS } from "./sign_on_answer";

/**
 * Shown when an end page had text but neither a token nor a refusal, and endHiddenSession reports
 * that there was a session after all.
 */
const HIDDEN_SESSION = {
  intl: {
    id: "mobile.sso.hidden_session",
    defaultMessage: "The server keeps your session from the browser. Please contact your administrator.",
  },
};

const HEADERS = { "X-Mobile-App": "corvane" };

/** Signs in through the pages of those who vouch for the user, and takes over the session with which they end. */
export function Sso({ ssoType }: ScreenProps["SSO"]) {
  const dispatch = useDispatch();
  const styles = getStyles(useTheme());
  const goToChannel = useGoToChannel();
  const serverUrl = useSelector((state) => state.views.selectServer.serverUrl);
  // The end page is accepted under this address as well as under serverUrl, since the sign-on may
  // return to the site's configured address rather than the one the user entered.
  const siteUrl = useSelector(getConfig).SiteURL;
  // Moves from clearing to pages to loading and never back. Only the middle stage shows the pages,
  // so they can't open before the cookies are gone.
  const [stage, setStage] = useState<"clearing" | "pages" | "loading">("clearing");
  const [error, setError] = useState<ShownError>();
  const [script, setScript] = useState("");
  // True from the moment a token is taken over until that ends or the user leaves. It is a ref so
  // that takeOver sees a change made during its waits.
  const isLoading = useRef(false);

  useEffect(() => {
    // Clearing may finish after the screen has been left. The flag then keeps the stage from being
    // set.
    let isOpen = true;
    afterInteractions(async () => {
      // A session that was left from an earlier sign-in must not end this one.
      await clearCookies();
      if (isOpen) {
        setStage("pages");
      }
    });
    return () => {
      isOpen = false;
    };
  }, []);
  // Leaving in the middle of a takeover abandons the login. Lowering the flag first makes the
  // waiting takeOver skip its remaining steps. Leaving at any other time dispatches nothing.
  const leave = useEffectEvent(() => {
    if (isLoading.current) {
      isLoading.current = false;
      dispatch(abandonLogin());
    }
  });
  // The empty list makes the cleanup run on unmount alone, and the effect event gives it the
  // current values.
  useEffect(() => () => leave(), []);

  const takeOver = async (token: string) => {
    setStage("loading");
    isLoading.current = true;
    const { error: failure } = await dispatch(setStoreFromLocalData({ url: Vadivi4.getUrl(), token }));
    // Checked again after the wait, because the user may have left meanwhile. The login is
    // completed only if the first step succeeded and nobody has abandoned it.
    if (!failure && isLoading.current) {
      await dispatch(handleSuccessfulLogin());
    }
    // Whoever lowers the flag has the last word. If leave did so, neither an error nor the way to
    // a channel follows here.
    if (isLoading.current) {
      isLoading.current = false;
      if (failure) {
        setError(failure);
      } else {
        goToChannel();
      }
    }
  };

  const { start, end } = SIGN_ON_PATHS[ssoType];
  const onAnswer = async (answer: SignOnAnswer) => {
    // A token wins over a refusal. With neither, a page that has text is checked for a hidden
    // session, and a page without text is passed over, so the user can go on.
    const { token, refusal } = readAnswer(answer);
    if (token) {
      // Not awaited, because takeOver shows its own failures and outcome.
      void takeOver(token);
    } else if (refusal) {
      setError(refusal);
    } else if (answer.text && (await dispatch(endHiddenSession()))) {
      setError(HIDDEN_SESSION);
    }
  };

  return (
    <View style={styles.page}>
      {error && <ErrorLabel error={error} textStyle={styles.error} />}
      {!error && stage !== "pages" && <Loading />}
      {!error && stage === "pages" && (
        <SignOnPages
          url={serverUrl + start}
          headers={HEADERS}
          script={script}
          onAddress={(url) => {
            // The script is empty at first and is set once the address of a matching host comes
            // up. It stays set for the pages that follow.
            if (URL.canParse(url) && new URL(url).host.includes(BuildConfig.CrampedSignOnDomain)) {
              setScript(UNCRAMP_PAGE);
            }
          }}
          canAnswer={(url) => isPage(url, serverUrl + end) || isPage(url, siteUrl + end)}
          onAnswer={onAnswer}
          renderWaiting={(showPages) => (showPages ? <OtherWindow showPages={showPages} /> : <Loading />)}
        />
      )}
    </View>
  );
}

/** Tells where the sign-in goes on. */
function OtherWindow({ showPages }: { showPages: () => void }) {
  // The button calls the showPages that the pages component handed over. When it hands over none,
  // the loading sign is shown instead of this text.
  const styles = getStyles(useTheme());
  return (
    <View style={styles.elsewhere}>
      <LocalizedText
        id="mobile.sso.other_window"
        defaultMessage="Please sign in on the page that has opened in a window of its own. Then the app goes on here."
        style={styles.text}
      />
      <SignInButton
        text={{ id: "mobile.sso.show_window", defaultMessage: "Show the Sign-In Page" }}
        onPress={showPages}
        style={styles.button}
        textStyle={styles.buttonText}
      />
    </View>
  );
}

/**
 * The text of the other window is held to a width of 400 and centred, so its lines stay readable
 * on a wide screen.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, buttonBg, buttonColor }) => ({
  page: { flex: 1 },
  error: {
    marginTop: 40,
    paddingHorizontal: 24,
    fontSize: 16,
    lineHeight: 23,
    textAlign: "center",
    color: changeOpacity(centerChannelColor, 0.8),
  },
  elsewhere: { alignSelf: "center", width: "100%", maxWidth: 400, marginTop: 40, paddingHorizontal: 24 },
  text: { marginBottom: 14, fontSize: 16, lineHeight: 23, textAlign: "center", color: centerChannelColor },
  button: { borderColor: "transparent", backgroundColor: buttonBg },
  buttonText: { color: buttonColor },
}));
