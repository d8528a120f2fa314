/*
 * Keeps the user in front of the server's terms until they agree or sign out. One stage value
 * decides which body is drawn, which bar buttons work and what the left button means. Fetching the
 * terms moves it from loading to shown or failed; answering moves it to loading again, and then
 * the screen closes or an alert offers what can be done next. Apart from this, the screen closes
 * as soon as the store says that no agreement is due.
 */
import { useEffect, useState } from "react";
import { ScrollView, StyleSheet } from "react-native";
import { getTermsOfService, updateMyTermsOfServiceStatus } from "@/actions/people/account";
import { logout } from "@/actions/session/session";
import { Alert } from "@/components/alert_host/alert";
import { FailedNetworkAction } from "@/components/failed_network_action";
import { Loading } from "@/components/loading";
import { Markdown } from "@/components/markdown/markdown";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useTheme } from "@/components/use_theme";
import type { TermsOfServiceRecord } from "@/model/types/users";
import { getConfig } from "@/selectors/general";
import { shouldShowTermsOfService } from "@/selectors/users";

const AGREE = { id: "terms_of_service.agreeButton", defaultMessage: "I Agree" };

/** "unanswered" is a choice that the server hasn't recorded: an alert asks what to do. */
type Stage = "loading" | "failed" | "shown" | "unanswered";

/** Has the user agree to the server's terms, or sign out. */
export function TermsOfService({ closeButton }: ScreenProps["TermsOfService"]) {
  const dispatch = useDispatch();
  const { setButtons, pop } = useScreen();
  const { centerChannelColor } = useTheme();
  const { SiteName, CustomTermsOfServiceId } = useSelector(getConfig);
  const siteName = SiteName || "Corvane";
  const [stage, setStage] = useState<Stage>("loading");
  const [terms, setTerms] = useState<TermsOfServiceRecord>();

  // Serves the first load and the retry of the failure view. Without data the stored terms are
  // cleared as well, so the shown stage always has a record behind it.
  const getTerms = async () => {
    setStage("loading");
    const { data } = await dispatch(getTermsOfService());
    setTerms(data);
    setStage(data ? "shown" : "failed");
  };
  // A changed id in the config fetches the terms again. The void matters: an effect may return a
  // cleanup function but not a promise.
  useEffect(() => void getTerms(), [CustomTermsOfServiceId]);

  // The user may have agreed on another device, or before what is saved here was saved.
  const isDue = useSelector(shouldShowTermsOfService);
  useEffect(() => {
    if (!isDue) {
      void pop();
    }
  }, [isDue]);

  const signOut = () => void dispatch(logout());
  // Sends either answer. The loading stage disables both buttons, so a second tap can't send
  // another answer meanwhile. Try Again passes the same value on, so a refusal that didn't get
  // through is repeated as a refusal.
  const choose = async (accepted: boolean) => {
    setStage("loading");
    const { error } = await dispatch(updateMyTermsOfServiceStatus(terms?.id ?? "", accepted));
    if (error) {
      // Both buttons stay disabled in this stage, which leaves the alert as the way on, while the
      // terms are drawn again behind it.
      setStage("unanswered");
      const message = {
        id: "terms_of_service.api_error",
        defaultMessage:
          "Unable to complete the request. If this issue persists, contact your System Administrator.",
      };
      const cancel = { id: "mobile.terms_of_service.alert_cancel", defaultMessage: "Cancel" };
      const retry = { id: "mobile.terms_of_service.alert_retry", defaultMessage: "Try Again" };
      Alert.alert(siteName, message, [
        { text: cancel, style: "cancel", onPress: signOut },
        { text: retry, onPress: () => void choose(accepted) },
      ]);
    } else if (accepted) {
      void pop();
    } else {
      // The refusal has been recorded, but the user is signed out only on pressing OK. Until then
      // the terms are back on the screen.
      setStage("shown");
      const message = {
        id: "mobile.terms_of_service.terms_rejected",
        defaultMessage:
          "You must agree to the terms of service before accessing {siteName}. Please contact your System Administrator for more details.",
        values: { siteName },
      };
      const ok = { id: "mobile.terms_of_service.alert_ok", defaultMessage: "OK" };
      Alert.alert(siteName, message, [{ text: ok, onPress: signOut }]);
    }
  };

  useEffect(() => {
    // The buttons are handed to the navigator, so they have to be set again whenever the stage
    // changes. After a failed load there are no terms to refuse: the left button then gets another
    // id, whose handler signs out without sending an answer.
    setButtons({
      left: {
        id: stage === "failed" ? "close-terms-of-service" : "reject-terms-of-service",
        icon: closeButton,
        disabled: stage !== "failed" && stage !== "shown",
      },
      right: { id: "accept-terms-of-service", title: AGREE, disabled: stage !== "shown" },
    });
  }, [setButtons, stage, closeButton]);
  useScreenEvents({
    barButtons: {
      "accept-terms-of-service": () => void choose(true),
      "reject-terms-of-service": () => void choose(false),
      "close-terms-of-service": signOut,
    },
    // Nobody passes by without an answer.
    backPress: () => {},
  });

  if (stage === "loading") {
    return <Loading />;
  }
  // Both remaining stages, shown and unanswered, draw the text.
  return stage === "failed" ? (
    <FailedNetworkAction
      onRetry={() => void getTerms()}
      errorTitle={{
        id: "mobile.terms_of_service.get_terms_error_title",
        defaultMessage: "Unable to load terms of service.",
      }}
      errorDescription={{
        id: "mobile.terms_of_service.get_terms_error_description",
        defaultMessage:
          "Make sure you have an active internet connection and try again. If this issue persists, contact your System Administrator.",
      }}
    />
  ) : (
    <ScrollView style={styles.page} contentContainerStyle={styles.terms}>
      <Markdown
        value={terms?.text ?? ""}
        baseTextStyle={{ fontSize: 15, lineHeight: 22, color: centerChannelColor }}
        disableHashtags
        disableAtMentions
        disableChannelLink
      />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  terms: { padding: 20 },
});
