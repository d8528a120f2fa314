import { useEffect } from "react";
import { readCurrentChannel } from "@/actions/channels/channel_view";
import { addObstacle, hasUnread, holdsNews, isSeenToEnd } from "@/actions/channels/sight";
import { isOnTop, openScreens } from "@/components/navigator/navigator";
import { useScreen } from "@/components/navigator/use_screen";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { getCurrentChannelId } from "@/selectors/common";
import { isLinkAhead } from "@/selectors/general";
import { useLivePart } from "@/utils/live_value";

/** How often it is looked whether the reader has come to the end, where something new waits for them. */
const LOOK_MS = 200;

/**
 * What comes into the channel while another screen lies over it, or a link leads elsewhere, is read after that. What comes
 * in below the reader is read when they have come to it, for which there are many ways besides scrolling.
 */
export function useSight(): void {
  const dispatch = useDispatch();
  const { componentId } = useScreen();
  const isCovered = useLivePart(openScreens, () => !isOnTop(componentId));
  const isPassing = useSelector(isLinkAhead);
  useEffect(() => addObstacle(() => !isOnTop(componentId)), [componentId]);
  useEffect(() => {
    if (isCovered || isPassing) {
      return () => dispatch(readCurrentChannel());
    }
  }, [isCovered, isPassing]);

  const { getState } = useStore();
  const channelId = useSelector(getCurrentChannelId);
  const isUnread = useSelector((state) => hasUnread(state, channelId));
  useEffect(() => {
    if (isUnread) {
      let wasAtEnd = false;
      const look = () => {
        const isAtEnd = isSeenToEnd(getState(), channelId);
        // Of what isn't held, the server is asked once. It may have been deleted by now.
        if (isAtEnd && (!wasAtEnd || holdsNews(getState(), channelId))) {
          dispatch(readCurrentChannel());
        }
        wasAtEnd = isAtEnd;
      };
      const timer = setInterval(look, LOOK_MS);
      return () => clearInterval(timer);
    }
  }, [channelId, isUnread]);
}
