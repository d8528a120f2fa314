/*
 * Shows which edition, version and builds the app and its server have, then the legal links and
 * notices. Nearly all of it comes from two selectors, the server's config and its license, while
 * the app's own version comes from deviceInfo and the fixed addresses from BuildConfig. One flag
 * in the config chooses the edition, and the lines about the edition read from that choice. Lines
 * whose value may be missing, such as the license holder and the legal links, are left out when it
 * is empty.
 */
import { Text, View } from "react-native";
import { AppLogo } from "@/components/app_logo";
import { LocalizedText } from "@/components/localized_text";
import { openWebPage } from "@/components/settings/open_web_page";
import { SettingsPage } from "@/components/settings/settings_page";
import { useSelector } from "@/components/store_hooks";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { ShownText } from "@/i18n/message";
import { BuildConfig } from "@/platform/build_config";
import { deviceInfo } from "@/platform/device/device_info";
import { PressableText } from "@/platform/views/pressable_text";
import { textRun } from "@/platform/views/text_run";
import { getConfig, getLicense } from "@/selectors/general";

/**
 * Both entries need the same keys, because About reads whichever one was chosen through a single
 * variable. The title, subtitle and learnMore objects are spread into LocalizedText as its props,
 * so the names id and defaultMessage matter. The user reads linkText but a press opens page, so
 * the two may differ.
 */
const EDITIONS = {
  fleet: {
    title: { id: "about.fleetEditione1", defaultMessage: "Fleet Edition" },
    subtitle: {
      id: "about.fleetEditionSt",
      defaultMessage: "Modern communication from behind your firewall.",
    },
    learnMore: { id: "about.fleetEditionLearn", defaultMessage: "Learn more about Fleet Edition at " },
    linkText: BuildConfig.FELearnURL,
    page: BuildConfig.AboutFleetURL,
  },
  crew: {
    title: { id: "about.crewEditiont0", defaultMessage: "Crew Edition" },
    subtitle: {
      id: "about.crewEditionSt",
      defaultMessage:
        "All your team communication in one place, instantly searchable and accessible anywhere.",
    },
    learnMore: { id: "about.crewEditionLearn", defaultMessage: "Join the Corvane community at " },
    linkText: BuildConfig.CrewEditionLearnURL,
    page: BuildConfig.AboutCrewURL,
  },
};

interface PageLinkProps {
  url: string;
  text: ShownText;
}

/**
 * Stands alone on a line and also inside a translated sentence, as a value of LocalizedText. The
 * text goes through formatMessage whether it comes from BuildConfig or is a message with an id.
 * The press handler drops the promise of openWebPage, so nothing here waits for the page to open.
 */
function PageLink({ url, text }: PageLinkProps) {
  const { linkColor } = useTheme();
  const { formatMessage } = useFormatter();
  return (
    <PressableText href={url} onPress={() => void openWebPage(url)} style={{ color: linkColor }}>
      {formatMessage(text)}
    </PressableText>
  );
}

/** What this app is, and which server it speaks to. */
export function About() {
  const theme = useTheme();
  const styles = getStyles(theme);
  // The config is kept whole as well as taken apart below, since the edition, the builds and the
  // database line read further fields of it.
  const config = useSelector(getConfig);
  const { Company } = useSelector(getLicense);
  // BuildNumber decides between two messages for the server. With Version 5.3.0 and the same
  // BuildNumber the line reads "Server Version: 5.3.0", and with BuildNumber 77 it reads "Server
  // Version: 5.3.0 (Build 77)".
  const { Version, BuildNumber, SiteName, TermsOfServiceLink, PrivacyPolicyLink } = config;
  // The flag is text and not a boolean, so it has to be compared with "true": the text "false"
  // would count as true in a plain condition. A missing flag leads to the crew edition. The line
  // about the license holder repeats this test, and the two must stay alike, or a crew server
  // could show a licensee.
  const edition = config.BuildFleetReady === "true" ? EDITIONS.fleet : EDITIONS.crew;
  // Rows for the end of the footer, in the order in which they appear. The id of a label also
  // serves as the React key of its row, so no two rows may share one. A row without a value still
  // shows its label.
  const builds = [
    { label: { id: "about.hash", defaultMessage: "Build Hash:" }, value: config.BuildHash },
    { label: { id: "about.hashfe", defaultMessage: "FE Build Hash:" }, value: config.BuildHashFleet },
    { label: { id: "about.date", defaultMessage: "Build Date:" }, value: config.BuildDate },
  ];
  return (
    <SettingsPage>
      <View style={styles.page}>
        <View style={styles.logo}>
          <AppLogo width={120} height={120} color={theme.centerChannelColor} dotColor={theme.buttonBg} />
        </View>
        <Text accessibilityRole="header" aria-level={2} style={styles.title}>
          {`${SiteName ?? ""} `}
        </Text>
        <LocalizedText {...edition.title} style={styles.title} />
        <LocalizedText {...edition.subtitle} style={styles.text} />
        <LocalizedText
          id="mobile.about.appVersion"
          defaultMessage="App Version: {version} (Build {number})"
          values={{ version: deviceInfo.appVersion, number: deviceInfo.buildNumber }}
          style={styles.text}
        />
        {BuildNumber === Version ? (
          <LocalizedText
            id="mobile.about.serverVersionNoBuild"
            defaultMessage="Server Version: {version}"
            values={{ version: Version }}
            style={styles.text}
          />
        ) : (
          <LocalizedText
            id="mobile.about.serverVersion"
            defaultMessage="Server Version: {version} (Build {number})"
            values={{ version: Version, number: BuildNumber }}
            style={styles.text}
          />
        )}
        <LocalizedText
          id="mobile.about.database"
          defaultMessage="Database: {type}"
          values={{ type: config.SQLDriverName }}
          style={styles.text}
        />
        {config.BuildFleetReady === "true" && Company && (
          <LocalizedText
            id="mobile.about.licensed"
            defaultMessage="Licensed to: {company}"
            values={{ company: Company }}
            style={styles.text}
          />
        )}
        <LocalizedText {...edition.learnMore} style={[styles.text, styles.learnMore]} />
        <Text style={styles.linkLine}>
          <PageLink url={edition.page} text={edition.linkText} />
        </Text>
        <View style={styles.footer}>
          <LocalizedText
            id="mobile.about.powered_by"
            defaultMessage="{site} is powered by Corvane"
            values={{ site: SiteName }}
            style={styles.small}
          />
          <LocalizedText
            id="mobile.about.copyright"
            defaultMessage="Copyright {currentYear} Corvane. All rights reserved"
            values={{ currentYear: String(new Date().getFullYear()) }}
            style={styles.small}
          />
          <Text style={styles.small}>
            {TermsOfServiceLink && (
              <PageLink
                url={TermsOfServiceLink}
                text={{ id: "mobile.tos_link", defaultMessage: "Terms of Service" }}
              />
            )}
            {TermsOfServiceLink && PrivacyPolicyLink && textRun(" - ")}
            {PrivacyPolicyLink && (
              <PageLink
                url={PrivacyPolicyLink}
                text={{ id: "mobile.privacy_link", defaultMessage: "Privacy Policy" }}
              />
            )}
          </Text>
          <LocalizedText
            id="mobile.notice_text"
            defaultMessage="Corvane is made possible by the open source software used in our {platform} and {mobile}."
            values={{
              platform: (
                <PageLink
                  url={BuildConfig.PlatformNoticeURL}
                  text={{ id: "mobile.notice_platform_link", defaultMessage: "server" }}
                />
              ),
              mobile: (
                <PageLink
                  url={BuildConfig.MobileNoticeURL}
                  text={{ id: "mobile.notice_mobile_link", defaultMessage: "mobile apps" }}
                />
              ),
            }}
            style={styles.small}
          />
          {builds.map(({ label, value }) => (
            <View key={label.id}>
              <LocalizedText {...label} style={[styles.small, styles.strong]} />
              <Text style={styles.small}>{value}</Text>
            </View>
          ))}
        </View>
      </View>
    </SettingsPage>
  );
}

/**
 * Some of these are meant to be laid over others in a style array, where the later one wins:
 * learnMore over text raises the top margin from 8 to 20 and keeps the rest, and strong over small
 * changes only the weight. The gap of the footer spaces its children, so small needs no margin of
 * its own.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  page: { paddingHorizontal: 20, paddingBottom: 30 },
  logo: { alignItems: "center", marginBottom: 20 },
  title: { fontSize: 22, color: centerChannelColor },
  text: { marginTop: 8, fontSize: 16, lineHeight: 22, color: centerChannelColor },
  learnMore: { marginTop: 20 },
  linkLine: { fontSize: 16, lineHeight: 22 },
  footer: { marginTop: 30, gap: 12 },
  small: { fontSize: 13, lineHeight: 18, color: fadeText(centerChannelColor) },
  strong: { fontWeight: "600" },
}));
