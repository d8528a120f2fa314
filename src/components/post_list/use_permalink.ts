import { useRef } from "react";
import { useDispatch } from "react-redux";
import { loadChannelsByTeamName } from "@/actions/channels/channel_view";
import { selectFocusedPostId } from "@/actions/posts/post_records";
import { Navigator } from "@/components/navigator/navigator";
import type { OpenPermalink } from "@/components/surroundings";
import { changeOpacity } from "@/components/theme_helpers";
import type { Dispatch } from "@/state/types/actions";
import { Telemetry } from "@/utils/telemetry";

/** Shows a post that a link leads to among its neighbours, over whatever is open. */
export function usePermalink(): OpenPermalink {
  const dispatch = useDispatch<Dispatch>();
  const isShowing = useRef(false);
  const close = () => {
    dispatch(selectFocusedPostId(""));
    isShowing.current = false;
  };
  return (postId, teamName) => {
    Telemetry.start(["post_list:permalink"]);
    void dispatch(loadChannelsByTeamName(teamName));
    dispatch(selectFocusedPostId(postId));
    // A view that is open follows the selection.
    if (!isShowing.current) {
      Navigator.showModal({
        screen: "Permalink",
        overlay: true,
        navigatorStyle: { screenBackgroundColor: changeOpacity("#000000", 0.2) },
        passProps: { isPermalink: true, onClose: close },
      });
      isShowing.current = true;
    }
  };
}
