import { defaultServerUrl } from "@/platform/device/default_server_url";
import { noticesUrl } from "@/platform/device/notices_url";

/** A row on everybody's profile. */
interface ProfileLink {
  /** Only a "link" leads anywhere. */
  type: string;
  /** May hold "{email}" and "{username}". */
  url: string;
  textId: string;
  defaultMessage: string;
  icon: string;
  iconType: "fontawesome" | "foundation" | "ion" | "material";
  iconSize?: number;
}

interface BuildConfiguration {
  /** Preselected on the server screen, and forced when `AutoSelectServerUrl` is on. */
  DefaultServerUrl: string;
  AutoSelectServerUrl: boolean;
  /** Users of an older server are signed out and told to have it upgraded. */
  MinServerVersion: string;
  /** Legal notices, or what else an organisation wants to say of its app. */
  AboutURL: string;
  FELearnURL: string;
  CrewEditionLearnURL: string;
  AboutFleetURL: string;
  AboutCrewURL: string;
  PlatformNoticeURL: string;
  MobileNoticeURL: string;
  /** Analytics starts only with a key, and only when the server allows diagnostics. */
  SegmentApiKey: string;
  AnalyticsUrl: string;
  ExperimentalUsernamePressIsMention: boolean;
  ExperimentalNormalizeMarkdownLinks: boolean;
  HideEmailLoginExperimental: boolean;
  HideGitLabLoginExperimental: boolean;
  HideLDAPLoginExperimental: boolean;
  HideSAMLLoginExperimental: boolean;
  HideO365LoginExperimental: boolean;
  EnableMobileClientUpgrade: boolean;
  EnableMobileClientUpgradeUserSetting: boolean;
  /** Any newer version counts as a required upgrade. */
  EnableForceMobileClientUpgrade: boolean;
  MobileClientUpgradeAndroidApkLink: string;
  MobileClientUpgradeIosIpaLink: string;
  /** A provider of single sign-on whose pages don't fit a phone. */
  CrampedSignOnDomain: string;
  /** Links to this service show a player. */
  VideoServiceDomain: string;
  VideoServiceShortDomain: string;
  /** Where it keeps a picture of each video, by the video's id. */
  VideoServicePictures: string;
  SentryEnabled: boolean;
  SentryDsnAndroid: string;
  SentryDsnIos: string;
  SentryOptions: {
    deactivateStacktraceMerging: boolean;
    autoBreadcrumbs: { xhr: boolean; console: boolean };
  };
  ShowSentryDebugOptions: boolean;
  /** Added to every request to the server. */
  CustomRequestHeaders: Record<string, string>;
  TelemetryEnabled: boolean;
  TelemetryUrl: string;
  TelemetryApiKey: string;
  /** The order of the result groups in the channel drawer's search. */
  DrawerSearchOrder?: string[];
  ExperimentalClientSideCertEnable?: boolean;
  ExperimentalProfileLinks?: ProfileLink[];
}

const WEBSITE = "https://velmora.example";

/** Everything here can be read by whoever has the app: no secrets. */
export const BuildConfig: Readonly<BuildConfiguration> = {
  DefaultServerUrl: defaultServerUrl,
  AutoSelectServerUrl: true,
  MinServerVersion: "4.0.0",
  AboutURL: process.env.EXPO_PUBLIC_ABOUT_URL || noticesUrl,
  FELearnURL: "velmora.example/fleet",
  CrewEditionLearnURL: "velmora.example/crew",
  AboutFleetURL: `${WEBSITE}/fleet`,
  AboutCrewURL: `${WEBSITE}/crew`,
  PlatformNoticeURL: `${WEBSITE}/notices/server`,
  MobileNoticeURL: noticesUrl,
  SegmentApiKey: process.env.EXPO_PUBLIC_SEGMENT_API_KEY ?? "",
  AnalyticsUrl: process.env.EXPO_PUBLIC_ANALYTICS_URL ?? "",
  ExperimentalUsernamePressIsMention: true,
  ExperimentalNormalizeMarkdownLinks: false,
  HideEmailLoginExperimental: false,
  HideGitLabLoginExperimental: false,
  HideLDAPLoginExperimental: false,
  HideSAMLLoginExperimental: false,
  HideO365LoginExperimental: false,
  EnableMobileClientUpgrade: false,
  EnableMobileClientUpgradeUserSetting: false,
  EnableForceMobileClientUpgrade: false,
  MobileClientUpgradeAndroidApkLink: `${WEBSITE}/download/android`,
  MobileClientUpgradeIosIpaLink: `${WEBSITE}/download/ios`,
  CrampedSignOnDomain: ".id.velmora.example",
  VideoServiceDomain: "youtube.com",
  VideoServiceShortDomain: "youtu.be",
  VideoServicePictures: "https://img.youtube.com/vi",
  SentryEnabled: false,
  SentryDsnAndroid: "",
  SentryDsnIos: "",
  SentryOptions: {
    deactivateStacktraceMerging: true,
    autoBreadcrumbs: { xhr: false, console: true },
  },
  ShowSentryDebugOptions: false,
  CustomRequestHeaders: {},
  TelemetryEnabled: false,
  TelemetryUrl: "",
  TelemetryApiKey: "",
};
