import { loadChannelsByTeamName } from "@/actions/channels/channel_view";
import { Navigator, openScreens } from "@/components/navigator/navigator";
import { useDispatch } from "@/components/store_hooks";
import type { OpenPermalink } from "@/components/surroundings";
import { changeOpacity } from "@/components/theme_helpers";
import { Telemetry } from "@/utils/telemetry";

/** Shows a post among its neighbours, over whatever is open. */
export function showPermalink(postId: string, isPermalink: boolean): void {
  Telemetry.start(["post_list:permalink"]);
  // The app can be given another link while it shows what the last one led to.
  if (openScreens.get().at(-1)?.name === "Permalink") {
    void Navigator.dismissModal();
  }
  Navigator.showModal({
    screen: "Permalink",
    overlay: true,
    navigatorStyle: { screenBackgroundColor: changeOpacity("#000000", 0.2) },
    passProps: { postId, isPermalink },
  });
}

/** Follows a link to a post. */
export function usePermalink(): OpenPermalink {
  const dispatch = useDispatch();
  return (postId, teamName) => {
    void dispatch(loadChannelsByTeamName(teamName));
    showPermalink(postId, true);
  };
}
