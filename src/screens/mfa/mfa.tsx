/*
 * Asks for a token and repeats the login with the id and password still held in the store. The
 * token and the message for an empty field are its own state, while the request's status is shared
 * with the login screen. A failure closes this screen, and the one beneath says why.
 */
import { useEffect, useRef, useState } from "react";
import { login } from "@/actions/session/session";
import { setMfaPreflightDone } from "@/client/mfa_preflight";
import { ErrorLabel, type ShownError } from "@/components/error_label";
import { LocalizedText } from "@/components/localized_text";
import { useScreen } from "@/components/navigator/use_screen";
import { QuickTextInput } from "@/components/quick_text_input";
import { GlobalStyles, PLACEHOLDER_COLOR } from "@/components/sign_in/global_styles";
import { SignInButton } from "@/components/sign_in/sign_in_button";
import { SignInPage } from "@/components/sign_in/sign_in_page";
import { Spinner } from "@/components/spinner";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { addKeyboardListener, dismissKeyboard, hasOwnKeyboard } from "@/platform/views/keyboard";
import { useTapGuard } from "@/utils/tap_guard";

/** Sends the login once more, with the token. The login screen beneath takes it from there. */
export function Mfa() {
  const dispatch = useDispatch();
  const screen = useScreen();
  const { loginId, password } = useSelector((state) => state.views.login);
  const status = useSelector((state) => state.requests.users.login.status);
  const [token, setToken] = useState("");
  const [error, setError] = useState<ShownError>();

  // The login that asked for the token may have left a failure in the store. Going by the status
  // alone would then close this screen as soon as it opened, so the change from "started" is what
  // counts.
  const previousStatus = useRef(status);
  useEffect(() => {
    if (previousStatus.current === "started" && status === "failure") {
      void screen.pop();
    }
    // Comes after the comparison; the other way round, the old status would be lost and a failure
    // would not close the screen.
    previousStatus.current = status;
  }, [status]);

  // A field that keeps the focus would look as if one could write on.
  useEffect(() => addKeyboardListener((frame) => frame ?? dismissKeyboard()), []);

  // The return key leads here as well as the button, so the status is checked here too, though a
  // spinner replaces the button during a request.
  const submit = useTapGuard(() => {
    dismissKeyboard();
    if (!token) {
      setError({ intl: { id: "login_mfa.tokenReq", defaultMessage: "Please enter an MFA token" } });
    } else if (status !== "started") {
      // A token holds for one login: a second request would be refused after the first succeeded.
      setMfaPreflightDone(true);
      // The flag is set before this, so that the login screen shows the refusal if the token is
      // wrong. Without it, getRefusal would return nothing and this screen would close without a
      // word.
      void dispatch(login(loginId, password, token));
    }
  });

  return (
    <SignInPage>
      <LocalizedText
        id="login_mfa.enterToken"
        defaultMessage="To complete the sign in process, please enter a token from your smartphone's authenticator"
        style={[GlobalStyles.header, GlobalStyles.label]}
      />
      <ErrorLabel error={error} textStyle={GlobalStyles.errorOnWhite} />
      <QuickTextInput
        autoCapitalize="none"
        autoComplete="one-time-code"
        autoCorrect={false}
        autoFocus
        editable={status !== "started"}
        keyboardType="numeric"
        onChangeText={(text) => {
          setToken(text);
          // The message about an empty field is out of date as soon as something is typed.
          setError(undefined);
        }}
        onSubmitEditing={submit}
        blurOnSubmit={!hasOwnKeyboard()}
        placeholder={{ id: "login_mfa.token", defaultMessage: "MFA Token" }}
        placeholderTextColor={PLACEHOLDER_COLOR}
        returnKeyType="go"
        style={GlobalStyles.inputBox}
        value={token}
      />
      {status === "started" ? (
        <Spinner style={{ height: 56 }} />
      ) : (
        <SignInButton
          text={{ id: "mobile.components.select_server_view.proceed", defaultMessage: "Proceed" }}
          onPress={submit}
        />
      )}
    </SignInPage>
  );
}
