/*
 * Compares the app's version with the minimum and the latest one, and slides a card over the
 * channel when there is an upgrade. The result passes through three values: found is what the
 * check says, open follows it after a delay and tells whether the card should be out, and shown
 * keeps the last open value until the card has slid back. The buttons clear only open, so the card
 * returns when a later check finds an upgrade again.
 */
import { useEffect, useState } from "react";
import { View } from "react-native";
import { logError } from "@/actions/conventions";
import { setLastUpgradeCheck } from "@/actions/session/app";
import { downloadUpgrade } from "@/components/client_upgrade/download_upgrade";
import { LocalizedText } from "@/components/localized_text";
import { Navigator } from "@/components/navigator/navigator";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { TextButton } from "@/components/text_button";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useLastDefined } from "@/components/use_last_defined";
import { useTheme } from "@/components/use_theme";
import { t } from "@/i18n/message";
import { checkUpgradeType, isUpgradeAvailable, type UpgradeType } from "@/model/client_upgrade";
import { MotionView } from "@/platform/views/motion_view";
import { getClientUpgradeInfo } from "@/selectors/client_upgrade";

/**
 * Within this time after an upgrade was found, a new check is skipped unless the upgrade is
 * forced.
 */
const CHECK_PAUSE_MS = 60_000;
const ENTRY_DELAY_MS = 500;
const SLIDE_MS = 300;
/**
 * The card is 75 high and sits at the top, so this puts its lower edge 25 above the screen, far
 * enough to hide the shadow too.
 */
const HIDDEN = { translateY: -100 };
const BELOW_BAR = { translateY: 75 };

/** Tells over the channel that there is a newer version of the app. */
export function ClientUpgradeListener() {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const styles = getStyles(useTheme());
  const info = useSelector(getClientUpgradeInfo);
  const { currentVersion, minVersion, latestVersion, downloadLink, forceUpgrade } = info;
  // An object instead of the bare type, so that finding the same type once more is still a change
  // and brings back a card that was dismissed.
  const [found, setFound] = useState<{ upgradeType: UpgradeType }>();
  const [open, setOpen] = useState(found);
  // Still holds the value while the card slides out after open was cleared. The motion's onRest
  // then calls forget, and the card is unmounted.
  const [shown, forget] = useLastDefined(open);

  useEffect(() => {
    // Read from the store at this moment and not through a selector, since the effect writes it
    // itself and must not run again for that. A check exactly 60 seconds old still counts as
    // recent.
    const isRecent = Date.now() - getState().views.clientUpgrade.lastUpdateCheck <= CHECK_PAUSE_MS;
    if (isRecent && !forceUpgrade) {
      return;
    }
    const report = (error: { message: string }) => void dispatch(logError(error));
    const upgradeType = checkUpgradeType(currentVersion, minVersion, latestVersion, report);
    const isAvailable = isUpgradeAvailable(upgradeType);
    // The time is noted only when there is an upgrade, so a check that finds none doesn't hold off
    // the next one.
    if (isAvailable) {
      dispatch(setLastUpgradeCheck());
    }
    setFound(isAvailable ? { upgradeType } : undefined);
  }, [minVersion, latestVersion]);
  // A new result within the half second cancels the timer of the one before, and so does
  // unmounting. A result of undefined takes the same way and sends the card back up.
  useEffect(() => {
    const timer = setTimeout(() => setOpen(found), ENTRY_DELAY_MS);
    return () => clearTimeout(timer);
  }, [found]);

  const close = () => setOpen(undefined);
  // The current modal is dismissed before the new one is shown. The new screen gets the upgrade
  // type as its props from shown, which still holds it here.
  const learnMore = () => {
    void Navigator.dismissModal();
    Navigator.showModal({
      screen: "ClientUpgrade",
      title: { id: "mobile.client_upgrade" },
      navigatorButtons: { left: { id: "close-upgrade", icon: { type: "material", name: "close" } } },
      passProps: shown,
    });
    close();
  };
  // Needs no handling of failures, because downloadUpgrade raises its own alert and doesn't reject
  // when the link can't be opened.
  const upgrade = () => {
    void downloadUpgrade(downloadLink);
    close();
  };
  if (!shown) {
    return null;
  }
  // A forced upgrade leaves out the dismiss button. The ids serve as both texts and keys, so they
  // have to differ.
  const buttons: [id: string, onPress: () => void][] = [
    [t("mobile.client_upgrade.listener.upgrade_button"), upgrade],
    [t("mobile.client_upgrade.listener.learn_more_button"), learnMore],
    ...(forceUpgrade
      ? []
      : [[t("mobile.client_upgrade.listener.dismiss_button"), close] as [string, () => void]]),
  ];
  return (
    <MotionView
      pose={open ? BELOW_BAR : HIDDEN}
      from={HIDDEN}
      duration={SLIDE_MS}
      onRest={forget}
      style={styles.card}
      pointerEvents={open ? "auto" : "none"}
    >
      <LocalizedText id="mobile.client_upgrade.listener.message" style={styles.message} />
      <View style={styles.buttons}>
        {buttons.map(([id, onPress]) => (
          <TextButton
            key={id}
            id={id}
            onPress={onPress}
            style={styles.button}
            textStyle={styles.buttonText}
          />
        ))}
      </View>
    </MotionView>
  );
}

const getStyles = makeStyleSheetFromTheme((theme) => ({
  card: {
    position: "absolute",
    top: 0,
    left: 30,
    right: 30,
    height: 75,
    borderRadius: 8,
    borderWidth: 1,
    borderColor: changeOpacity(theme.centerChannelColor, 0.2),
    backgroundColor: theme.centerChannelBg,
    boxShadow: "0 4px 12px rgba(0, 0, 0, 0.25)",
  },
  message: { marginTop: 8, fontSize: 15, textAlign: "center", color: theme.centerChannelColor },
  buttons: { flex: 1, flexDirection: "row", justifyContent: "space-evenly" },
  button: { minWidth: 64, paddingHorizontal: 12 },
  buttonText: { fontSize: 15, fontWeight: "600", textAlign: "center", color: theme.linkColor },
}));
