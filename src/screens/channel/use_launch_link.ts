import { useEffect, useEffectEvent } from "react";
import { useDispatch, useSelector, useStore } from "react-redux";
import { handleSelectChannelByName } from "@/actions/channels/channel_view";
import { usePermalink } from "@/components/post_list/use_permalink";
import { DeepLinkTypes } from "@/model/constants/deep_links";
import { matchDeepLink } from "@/model/links/url_utils";
import { getCurrentChannelId } from "@/selectors/common";
import { getConfig, getCurrentUrl } from "@/selectors/general";
import { ViewActionTypes } from "@/state/action_types/views";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

/** Follows a link that the app was opened with, as soon as there is a channel to start from. */
export function useLaunchLink(): void {
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<StoreState>();
  const openPermalink = usePermalink();
  const url = useSelector((state: StoreState) =>
    getCurrentChannelId(state) ? state.views.root.deepLinkURL : "",
  );
  const follow = useEffectEvent(() => {
    if (!url) {
      return;
    }
    dispatch({ type: ViewActionTypes.SET_DEEP_LINK_URL, url: "" });
    const link = matchDeepLink(url, getCurrentUrl(getState()), getConfig(getState()).SiteURL);
    if (link?.type === DeepLinkTypes.CHANNEL) {
      void dispatch(handleSelectChannelByName(link.channelName, link.teamName));
    } else if (link) {
      openPermalink(link.postId, link.teamName);
    }
  });
  useEffect(() => follow(), [url]);
}
