/*
 * Signs a user in with a login id and a password, both kept in the store. A press goes through
 * preSignIn, which blocks further presses, to signIn, which looks for empty fields and sends the
 * request. Success is acted on through the request's status in the store, not the call's result,
 * because the token screen can send the login too. A refusal shows above the fields, except that a
 * first demand for a token opens the token screen instead.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { Text, type TextInput } from "react-native";
import {
  abandonLogin,
  handleLoginIdChanged,
  handlePasswordChanged,
  handleSuccessfulLogin,
  login,
} from "@/actions/session/session";
import { getMfaPreflightDone, setMfaPreflightDone } from "@/client/mfa_preflight";
import { ErrorLabel, type ShownError } from "@/components/error_label";
import { LocalizedText } from "@/components/localized_text";
import { useScreen } from "@/components/navigator/use_screen";
import { GlobalStyles } from "@/components/sign_in/global_styles";
import { SignInButton } from "@/components/sign_in/sign_in_button";
import { SignInPage } from "@/components/sign_in/sign_in_page";
import { useGoToChannel } from "@/components/sign_in/use_go_to_channel";
import { Spinner } from "@/components/spinner";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import type { FilledMessage } from "@/i18n/message";
import { afterInteractions } from "@/platform/views/interactions";
import { dismissKeyboard, hasOwnKeyboard } from "@/platform/views/keyboard";
import { getConfig } from "@/selectors/general";
import { fitsIntoField, LoginField } from "./login_field";
import { asksForToken, getLoginPlaceholder, getMissingIdMessage, getRefusal } from "./login_messages";

export function Login() {
  const dispatch = useDispatch();
  const formatter = useFormatter();
  const screen = useScreen();
  const goToChannel = useGoToChannel();
  const config = useSelector(getConfig);
  const { loginId, password } = useSelector((state) => state.views.login);
  const { status, error: refusal } = useSelector((state) => state.requests.users.login);
  const [error, setError] = useState<ShownError>();
  const [isLoading, setIsLoading] = useState(false);
  const passwordField = useRef<TextInput>(null);
  // isLoading covers the time between the press and the start of the request, when the status does
  // not say "started" yet.
  const isBusy = isLoading || status === "started";

  // Forgets a token sent during an earlier visit, so that the server's first demand for one is not
  // shown as a refusal.
  useEffect(() => setMfaPreflightDone(false), []);

  // The request may have been sent from the token screen, which lies over this one.
  const finish = async () => {
    // Awaited, so that the channel is opened after the work on the new session is done.
    await dispatch(handleSuccessfulLogin());
    goToChannel();
  };
  // Holds the status of the previous run of the effect. A success left in the store from before
  // leads nowhere: finish needs a change from "started" to "success".
  const previousStatus = useRef(status);
  useEffect(() => {
    const wasStarted = previousStatus.current === "started";
    previousStatus.current = status;
    if (wasStarted && status === "success") {
      void finish();
    } else if (status !== "started") {
      // A failure comes here and frees the fields for another try. On a fresh success isLoading is
      // left alone, so a spinner set off by this screen stays while finish runs.
      setIsLoading(false);
    }
  }, [status]);

  // Reads the status as it is on leaving. A plain closure in the cleanup below, which is set up
  // once, would know just the status of the first render.
  const leave = useEffectEvent(() => {
    if (status === "started") {
      dispatch(abandonLogin());
    }
  });
  useEffect(() => () => leave(), []);

  // For an empty field no request is sent, so the status does not change and the effect above does
  // not run; isLoading has to be cleared here, or the spinner would stay.
  const reject = (intl: FilledMessage) => {
    setError({ intl });
    setIsLoading(false);
  };

  const signIn = async () => {
    if (!loginId) {
      reject(getMissingIdMessage(config, formatter));
    } else if (!password) {
      reject({ id: "login.noPassword", defaultMessage: "Please enter your password" });
    } else {
      const result = await dispatch(login(loginId.toLowerCase(), password));
      // Other refusals need nothing here, as the error in the store is drawn above the fields.
      if (asksForToken(result.error)) {
        screen.push({
          screen: "MFA",
          title: { id: "mobile.routes.mfa", defaultMessage: "Multi-factor Authentication" },
        });
      }
    }
  };

  // Not guarded by time: who is told what is missing may be quick to mend it.
  const preSignIn = () => {
    // The keyboard's return key leads here as well as the button, so hiding the button while busy
    // would not be enough.
    if (!isBusy) {
      setError(undefined);
      setIsLoading(true);
      dismissKeyboard();
      afterInteractions(signIn);
    }
  };

  const idLabel = getLoginPlaceholder(config, formatter);
  // One choice for both fields, so that they look alike. "Email, Username or AD/LDAP Username" has
  // 35 letters, more than the 32 that fit, and so moves the password's label above its field too.
  const isLabelAbove = !fitsIntoField(idLabel);
  return (
    <SignInPage isBranded>
      <Text accessibilityRole="header" style={GlobalStyles.headerWhite}>
        {config.SiteName}
      </Text>
      <LocalizedText id="web.root.signup_info" style={GlobalStyles.subheaderWhite} />
      <ErrorLabel
        error={getRefusal(refusal, getMfaPreflightDone()) ?? error}
        textStyle={[
          GlobalStyles.errorOnWhite,
          {
            alignSelf: "stretch",
            paddingVertical: 8,
            paddingHorizontal: 16,
            borderRadius: 8,
            backgroundColor: "#ffffff",
          },
        ]}
      />
      <LoginField
        label={idLabel}
        isLabelAbove={isLabelAbove}
        autoComplete="username"
        keyboardType="email-address"
        editable={!isBusy}
        onChangeText={(text) => dispatch(handleLoginIdChanged(text))}
        onSubmitEditing={() => passwordField.current?.focus()}
        returnKeyType="next"
        submitBehavior="submit"
        value={loginId}
      />
      <LoginField
        ref={passwordField}
        label={formatter.formatMessage({ id: "login.password", defaultMessage: "Password" })}
        isLabelAbove={isLabelAbove}
        autoComplete="current-password"
        editable={!isBusy}
        onChangeText={(text) => dispatch(handlePasswordChanged(text))}
        onSubmitEditing={preSignIn}
        blurOnSubmit={!hasOwnKeyboard()}
        returnKeyType="go"
        secureTextEntry
        value={password}
      />
      {isBusy ? (
        <Spinner color="#ffffff" style={{ height: 53 }} />
      ) : (
        <SignInButton
          isRounded
          text={{ id: "login.signIn", defaultMessage: "Sign in" }}
          onPress={preSignIn}
          style={{
            marginTop: 5,
            ...(config.EmailLoginButtonColor && { backgroundColor: config.EmailLoginButtonColor }),
            ...(config.EmailLoginButtonBorderColor && { borderColor: config.EmailLoginButtonBorderColor }),
          }}
          textStyle={
            config.EmailLoginButtonTextColor ? { color: config.EmailLoginButtonTextColor } : undefined
          }
        />
      )}
    </SignInPage>
  );
}
