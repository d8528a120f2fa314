import { useEffect, useRef } from "react";
import { selectChannel } from "@/actions/channels/channel_changes";
import { selectInitialChannel } from "@/actions/channels/channel_view";
import { enterChannelByName } from "@/actions/channels/channel_visits";
import { setDeepLinkURL } from "@/actions/session/app";
import { usePermalink } from "@/components/post_list/use_permalink";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { useVisit } from "@/components/use_visit";
import { DeepLinkTypes } from "@/model/constants/deep_links";
import { getCurrentChannelId, getCurrentTeamId } from "@/selectors/common";
import { getLaunchLink, isLinkAhead } from "@/selectors/general";
import type { StoreState } from "@/state/types/store";

/** A post shows over a channel, so there must be one; a channel can be the first. */
function getUrlToFollow(state: StoreState): string {
  const link = getLaunchLink(state);
  const canFollow = link?.type === DeepLinkTypes.CHANNEL || (link && getCurrentChannelId(state));
  return canFollow ? state.views.root.deepLinkURL : "";
}

/** Follows links that the app is opened with, at its start and later. */
export function useLaunchLink(): void {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const openPermalink = usePermalink();
  const { visit } = useVisit();
  const url = useSelector(getUrlToFollow);
  const isStart = useRef(true);

  const follow = async () => {
    const isFirst = isStart.current;
    const link = url ? getLaunchLink(getState()) : undefined;
    // Without a saved state, the link that the app is started with can be read only later.
    isStart.current = isFirst && !link && isLinkAhead(getState());
    if (link?.type === DeepLinkTypes.PERMALINK) {
      dispatch(setDeepLinkURL(""));
      openPermalink(link.postId, link.teamName);
    }
    if (link?.type !== DeepLinkTypes.CHANNEL) {
      return;
    }
    if (isFirst) {
      // Nobody wants to see the channel of last time, nor any other one until then.
      dispatch(selectChannel(""));
    } else {
      // The same link may come again, from somebody who has left its way.
      dispatch(setDeepLinkURL(""));
    }
    const { channelName, teamName } = link;
    await visit({ find: enterChannelByName(channelName, teamName), displayName: channelName });
    // Another link may have come meanwhile.
    if (getState().views.root.deepLinkURL === url) {
      dispatch(setDeepLinkURL(""));
    }
    if (!getCurrentChannelId(getState())) {
      dispatch(selectInitialChannel(getCurrentTeamId(getState())));
    }
  };
  useEffect(() => void follow(), [url]);
}
