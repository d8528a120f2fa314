import type { ComponentType } from "react";
import { closeScreensAbove } from "@/components/navigator/close_screens_above";
import { Navigator, type ScreenOptions } from "@/components/navigator/navigator";
import { useStore } from "@/components/store_hooks";
import { useAppEvent } from "@/components/use_app_event";
import { removeProtocol } from "@/model/links/url_utils";
import { getCurrentChannelId } from "@/selectors/common";
import { getCurrentUrl } from "@/selectors/general";

/**
 * Answers the events that may come at any time to a user who is signed in. Only the channel screen listens, which
 * lies under everything else: with two listeners every notification would show twice.
 */
export function withAppEvents(Screen: ComponentType<object>): ComponentType<object> {
  return function ScreenRoot(props: object) {
    const { getState } = useStore();

    const openTeamChoice = (options: ScreenOptions) =>
      Navigator.resetTo({
        ...options,
        title: { id: "mobile.routes.selectTeam" },
        animationType: "none",
        navigatorButtons: {
          right: { id: "logout", title: { id: "sidebar_right_menu.logout" } },
        },
      });

    useAppEvent("NOTIFICATION_IN_APP", (notification) => {
      if (notification.data.channel_id !== getCurrentChannelId(getState())) {
        Navigator.showInAppNotification({ screen: "Notification", passProps: { notification }, seconds: 5 });
      }
    });
    useAppEvent("channel_visited", () => void closeScreensAbove());
    useAppEvent("NAVIGATION_NO_TEAMS", () => {
      const currentUrl = removeProtocol(getCurrentUrl(getState()));
      openTeamChoice({ screen: "SelectTeam", passProps: { currentUrl, userWithoutTeams: true } });
    });
    useAppEvent("NAVIGATION_ERROR_TEAMS", () => openTeamChoice({ screen: "ErrorTeamsList" }));
    return <Screen {...props} />;
  };
}
