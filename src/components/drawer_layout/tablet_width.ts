import { useSelector } from "@/components/store_hooks";
import { isTablet } from "@/selectors/device";

/** The width of a drawer that stays beside the content. */
export const TABLET_WIDTH = 300;

/** What such a drawer takes from the content, if there is one. */
export const useWidthBeside = (): number => (useSelector(isTablet) ? TABLET_WIDTH : 0);
