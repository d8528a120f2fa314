import { useEffect } from "react";
import { readCurrentChannel } from "@/actions/channels/channel_view";
import { addObstacle } from "@/actions/channels/sight";
import { isOnTop, openScreens } from "@/components/navigator/navigator";
import { useScreen } from "@/components/navigator/use_screen";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { isLinkAhead } from "@/selectors/general";
import { useLivePart } from "@/utils/live_value";

/** What comes into the channel while another screen lies over it, or a link leads elsewhere, is read after that. */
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
}
