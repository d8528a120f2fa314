import { useState } from "react";
import { isOverLowest } from "@/components/navigator/navigator";
import { useScreen } from "@/components/navigator/use_screen";
import { useSelector } from "@/components/store_hooks";
import { isTablet } from "@/selectors/device";

/** The width of a drawer that stays beside the content. */
export const TABLET_WIDTH = 300;

/** What such a drawer takes from the screen that this view is drawn in: from the channel and what lies right over it. */
export function useWidthBeside(): number {
  const { componentId } = useScreen();
  const [isOverChannel] = useState(() => isOverLowest(componentId));
  return useSelector(isTablet) && isOverChannel ? TABLET_WIDTH : 0;
}
