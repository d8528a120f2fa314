/*
 * Builds the settings menu, whose entries open a further screen, a web page or a mail that reports
 * problems. Some entries appear only if the store, the server's config or the build calls for
 * them. The logged errors travel from the store into the mail link and are cleared once that link
 * has been opened.
 */
import { clearErrors } from "@/actions/conventions";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { openWebPage } from "@/components/settings/open_web_page";
import { SettingsMenu } from "@/components/settings/settings_menu";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { isValidUrl, removeProtocol } from "@/model/links/url_utils";
import { BuildConfig } from "@/platform/build_config";
import { getReportLink } from "@/screens/settings/problem_report";
import { getConfig, getCurrentUrl } from "@/selectors/general";
import { getJoinableTeams } from "@/selectors/teams";

/**
 * Fixed for the whole run of the app, unlike the values from getConfig, which follow the store.
 */
const { AboutURL, EnableMobileClientUpgrade, EnableMobileClientUpgradeUserSetting } = BuildConfig;

/**
 * Serves twice: as the label of the menu entry and, translated, as the subject of the mail.
 */
const REPORT = { id: "sidebar_right_menu.report", defaultMessage: "Report a Problem" };

/** All that a user can set for themselves, by area. */
export function Settings() {
  const { dismissModal } = useScreen();
  const { HelpLink = "", SiteName } = useSelector(getConfig);
  // Goes to SelectTeam, where it is set before a team's name to form the address in each row, so
  // the protocol has to be off already.
  const currentUrl = removeProtocol(useSelector(getCurrentUrl));
  // Counts only the teams that the store holds; nothing is fetched here. As a subscription, it
  // makes the entry come or go when those teams change.
  const hasTeamsToJoin = useSelector(getJoinableTeams).length > 0;
  const dispatch = useDispatch();
  const { getState } = useStore();
  const { formatMessage } = useFormatter();
  // Takes the errors from the store at the moment of the tap, so those logged since the last
  // render are in the report too. They are cleared only if openWebPage resolves to a truthy value;
  // otherwise they stay for another try.
  const report = async () => {
    if (await openWebPage(getReportLink(formatMessage(REPORT), getState().errors))) {
      void dispatch(clearErrors());
    }
  };
  useScreenEvents({ barButtons: { "close-settings": () => void dismissModal() } });
  // A condition that isn't met leaves a falsy value in the array instead of an entry, so
  // SettingsMenu has to skip such places. The order of the array is the order given to the menu.
  return (
    <SettingsMenu
      entries={[
        {
          label: { id: "user.settings.modal.notifications", defaultMessage: "Notifications" },
          icon: { type: "ion", name: "ios-notifications" },
          opens: { screen: "NotificationSettings" },
        },
        {
          label: { id: "user.settings.modal.display", defaultMessage: "Display" },
          icon: { type: "ion", name: "ios-apps" },
          opens: { screen: "DisplaySettings" },
        },
        hasTeamsToJoin && {
          label: { id: "mobile.select_team.join_open", defaultMessage: "Open teams you can join" },
          icon: { type: "foundation", name: "list" },
          opens: { screen: "SelectTeam", passProps: { currentUrl } },
          title: { id: "mobile.routes.selectTeam", defaultMessage: "Select Account" },
        },
        isValidUrl(HelpLink) && {
          label: { id: "mobile.help.title", defaultMessage: "Help" },
          icon: { type: "ion", name: "md-help" },
          // This entry exists only if HelpLink passed isValidUrl, so the press needs no check of
          // its own.
          onPress: () => void openWebPage(HelpLink),
        },
        {
          label: { id: "mobile.advanced_settings.title", defaultMessage: "Advanced Settings" },
          icon: { type: "ion", name: "ios-hammer" },
          opens: { screen: "AdvancedSettings" },
        },
        EnableMobileClientUpgrade &&
          EnableMobileClientUpgradeUserSetting && {
            label: { id: "mobile.settings.modal.check_for_upgrade", defaultMessage: "Check for Updates" },
            icon: { type: "material", name: "update" },
            opens: { screen: "ClientUpgrade", passProps: { userCheckedForUpgrade: true } },
            title: { id: "mobile.client_upgrade", defaultMessage: "Update App" },
          },
        {
          label: {
            id: "about.title",
            defaultMessage: "About {appTitle}",
            values: { appTitle: SiteName || "Velmora" },
          },
          icon: { type: "ion", name: "ios-information-circle" },
          onPress: () => void openWebPage(AboutURL),
        },
        {
          label: REPORT,
          icon: { type: "ion", name: "md-bug" },
          onPress: report,
        },
      ]}
    />
  );
}
