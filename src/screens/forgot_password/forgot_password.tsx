/*
 * Asks for an email address and has the server send a password reset link to it. A stage runs from
 * writing through sending to sent, or back to writing after a failure, and decides whether the
 * form or the confirmation is shown. The address stays in state throughout, so a failed attempt
 * can be corrected and the confirmation can repeat it.
 */
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { sendPasswordResetEmail } from "@/actions/people/account";
import { ErrorLabel, type ShownError } from "@/components/error_label";
import { LocalizedText } from "@/components/localized_text";
import { QuickTextInput } from "@/components/quick_text_input";
import { GlobalStyles, PLACEHOLDER_COLOR } from "@/components/sign_in/global_styles";
import { SignInButton } from "@/components/sign_in/sign_in_button";
import { SignInPage } from "@/components/sign_in/sign_in_page";
import { useDispatch } from "@/components/store_hooks";
import { isEmail } from "@/model/people/user_utils";

export function ForgotPassword() {
  const dispatch = useDispatch();
  const [email, setEmail] = useState("");
  const [error, setError] = useState<ShownError>();
  // Kept apart from the error, because an invalid address sets an error without ever leaving
  // "writing".
  const [stage, setStage] = useState<"writing" | "sending" | "sent">("writing");

  const submit = async () => {
    // Caught here, a malformed address costs no request. The button only requires that something
    // has been typed, so "abc" gets this far and stops.
    if (!isEmail(email)) {
      setError({
        intl: { id: "password_send.error", defaultMessage: "Please enter a valid email address." },
      });
      return;
    }
    // Set before the request, as this is what disables the button and prevents a second mail from
    // a double press.
    setStage("sending");
    const result = await dispatch(sendPasswordResetEmail(email));
    // On success this is undefined and clears an error left from an earlier attempt, which would
    // otherwise stand above the confirmation.
    setError(result.error);
    setStage(result.error ? "writing" : "sent");
  };

  // The error label is outside the choice between the two views. Once the stage is "sent", the
  // field and the button are gone, and another request needs the screen to be opened anew.
  return (
    <SignInPage>
      <View style={styles.gap} />
      <ErrorLabel error={error} textStyle={GlobalStyles.errorOnWhite} />
      {stage === "sent" ? (
        <View style={styles.success}>
          <LocalizedText id="password_send.link" style={styles.successText} />
          <Text style={[styles.successText, styles.address]}>{email}</Text>
          <LocalizedText id="password_send.checkInbox" style={styles.successText} />
        </View>
      ) : (
        <>
          <LocalizedText id="password_send.description" style={GlobalStyles.subheader} />
          <QuickTextInput
            autoCapitalize="none"
            autoComplete="email"
            autoCorrect={false}
            keyboardType="email-address"
            onChangeText={setEmail}
            placeholder={{ id: "login.email", defaultMessage: "Email" }}
            placeholderTextColor={PLACEHOLDER_COLOR}
            style={GlobalStyles.inputBox}
            submitBehavior="submit"
            value={email}
          />
          <SignInButton
            disabled={!email || stage === "sending"}
            text={{ id: "password_send.reset", defaultMessage: "Reset my password" }}
            onPress={submit}
          />
        </>
      )}
    </SignInPage>
  );
}

/**
 * The confirmation has fixed colours, a dark green on a light one, rather than any from the theme.
 */
const styles = StyleSheet.create({
  gap: { height: 24 },
  success: { alignSelf: "stretch", padding: 16, borderRadius: 4, backgroundColor: "#dff0d8" },
  successText: { color: "#2f6b31", fontSize: 15, lineHeight: 22 },
  address: { fontWeight: "700" },
});
