/*
 * Tells the user whether there is a newer version of the app, shows the version numbers and offers
 * the download. It can be opened with an upgradeType that is already worked out, or with
 * userCheckedForUpgrade, and then the effect works out the type from the version info in the
 * store. The type picks the texts and the buttons, and the way of opening also decides how the
 * close button takes the screen away.
 */
import { useEffect, useState } from "react";
import { ScrollView, View } from "react-native";
import { logError } from "@/actions/conventions";
import { setLastUpgradeCheck } from "@/actions/session/app";
import { AppLogo } from "@/components/app_logo";
import { downloadUpgrade } from "@/components/client_upgrade/download_upgrade";
import { LocalizedText } from "@/components/localized_text";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { TextButton } from "@/components/text_button";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { t } from "@/i18n/message";
import { checkUpgradeType, isUpgradeAvailable, type UpgradeType, UpgradeTypes } from "@/model/client_upgrade";
import { getClientUpgradeInfo } from "@/selectors/client_upgrade";

/**
 * Serves no_upgrade and is_beta alike. What sets the beta case apart on the page is that
 * latestVersion is not mentioned.
 */
const CURRENT = {
  title: t("mobile.client_upgrade.no_upgrade_title"),
  subtitle: t("mobile.client_upgrade.no_upgrade_subtitle"),
};

/**
 * Being a Record over UpgradeType, it has to name texts for each type, so a new type won't compile
 * until it has some.
 */
const TEXTS: Record<UpgradeType, typeof CURRENT> = {
  can_upgrade: {
    title: t("mobile.client_upgrade.can_upgrade_title"),
    subtitle: t("mobile.client_upgrade.can_upgrade_subtitle"),
  },
  must_upgrade: {
    title: t("mobile.client_upgrade.must_upgrade_title"),
    subtitle: t("mobile.client_upgrade.must_upgrade_subtitle"),
  },
  no_upgrade: CURRENT,
  is_beta: CURRENT,
};

/** Says whether there is a newer version of the app, and leads to it. */
export function ClientUpgrade({
  upgradeType,
  userCheckedForUpgrade = false,
  closeAction,
}: ScreenProps["ClientUpgrade"]) {
  const dispatch = useDispatch();
  const screen = useScreen();
  const theme = useTheme();
  const styles = getStyles(theme);
  const info = useSelector(getClientUpgradeInfo);
  // The default spares the code below a check for undefined, and an empty version keeps its line
  // off the page.
  const { currentVersion, minVersion, latestVersion = "", downloadLink, forceUpgrade } = info;
  // Holds until the effect has run, so a check by the user first renders with the texts for no
  // upgrade.
  const [ownType, setOwnType] = useState<UpgradeType>(UpgradeTypes.NO_UPGRADE);

  // Runs after mounting and not again, so the result goes by the version info that the store held
  // at that moment.
  useEffect(() => {
    // One of the two versions is enough to compare with, so a minVersion alone lets the check go
    // on. Without a download link there would be nothing to lead to, and the type stays at
    // NO_UPGRADE.
    if (!userCheckedForUpgrade || !(latestVersion || minVersion) || !downloadLink) {
      return;
    }
    // Trouble with the comparison goes to the log and not onto this screen.
    const report = (error: { message: string }) => void dispatch(logError(error));
    const found = checkUpgradeType(currentVersion, minVersion, latestVersion, report);
    // IS_BETA passes this test too, so the check is noted for it just as for a real upgrade.
    if (found !== UpgradeTypes.NO_UPGRADE) {
      dispatch(setLastUpgradeCheck());
    }
    setOwnType(found);
  }, []);
  useScreenEvents({ barButtons: { "close-upgrade": () => void screen.dismissModal() } });

  // When the user asked for the check, its own result counts and an upgradeType from outside is
  // ignored.
  const type = userCheckedForUpgrade ? ownType : (upgradeType ?? UpgradeTypes.NO_UPGRADE);
  // Enough for the download button. The close button also needs forceUpgrade to be off, so a
  // forced upgrade leaves the download as the only button on the page.
  const isAvailable = isUpgradeAvailable(type);
  const { title, subtitle } = TEXTS[type];
  // A closeAction from outside comes first. Otherwise a check by the user goes back one screen,
  // and a screen opened with a given type is dismissed as a modal. The bar button doesn't use this
  // and dismisses the modal directly.
  const close = closeAction ?? (userCheckedForUpgrade ? screen.pop : screen.dismissModal);
  return (
    <View style={styles.screen}>
      <ScrollView contentContainerStyle={styles.page}>
        <AppLogo width={76} height={76} color={theme.centerChannelColor} />
        <LocalizedText id={title} style={styles.title} />
        <LocalizedText id={subtitle} style={styles.text} />
        <View style={styles.versions}>
          {type !== UpgradeTypes.IS_BETA && latestVersion !== "" && (
            <LocalizedText
              id="mobile.client_upgrade.current_version"
              values={{ version: latestVersion }}
              style={styles.text}
            />
          )}
          <LocalizedText
            id="mobile.client_upgrade.latest_version"
            values={{ version: currentVersion }}
            style={styles.text}
          />
        </View>
        {isAvailable && (
          <TextButton
            id="mobile.client_upgrade.upgrade"
            onPress={() => downloadUpgrade(downloadLink)}
            style={[styles.button, styles.upgrade]}
            textStyle={styles.upgradeText}
          />
        )}
        {isAvailable && !forceUpgrade && (
          <TextButton
            id="mobile.client_upgrade.close"
            onPress={() => close()}
            style={styles.button}
            textStyle={styles.closeText}
          />
        )}
      </ScrollView>
    </View>
  );
}

/**
 * flexGrow lets a short page fill the height while a long one still scrolls. Buttons stop growing
 * at 320: a window 360 wide, less 24 of padding on each side, gives 312, and a tablet gives 320.
 */
const getStyles = makeStyleSheetFromTheme((theme) => ({
  screen: { flex: 1, backgroundColor: theme.centerChannelBg },
  page: { flexGrow: 1, alignItems: "center", padding: 24, paddingTop: 64 },
  title: {
    marginTop: 24,
    marginBottom: 8,
    fontSize: 22,
    lineHeight: 28,
    fontWeight: "600",
    textAlign: "center",
    color: theme.centerChannelColor,
  },
  text: {
    fontSize: 15,
    lineHeight: 22,
    textAlign: "center",
    color: fadeText(theme.centerChannelColor),
  },
  versions: { marginVertical: 24 },
  button: {
    width: "100%",
    maxWidth: 320,
    minHeight: 48,
    borderRadius: 24,
  },
  upgrade: { marginBottom: 8, backgroundColor: theme.buttonBg },
  upgradeText: { fontSize: 16, fontWeight: "600", color: theme.buttonColor },
  closeText: { fontSize: 16, color: theme.linkColor },
}));
