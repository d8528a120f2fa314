import { useWindowDimensions } from "react-native";
import type { EdgeInsets } from "react-native-safe-area-context";

const WIDE_WINDOW = 1000;
const CARD_WIDTH = 760;
const MARGIN_ABOVE = 32;

/**
 * How much of a wide window a screen leaves in sight at each side, if it isn't one that fills all. Other windows are
 * filled by every screen, and there are no margins.
 */
export function useCardMargins(): EdgeInsets | undefined {
  const { width } = useWindowDimensions();
  const beside = (width - CARD_WIDTH) / 2;
  return width < WIDE_WINDOW
    ? undefined
    : { top: MARGIN_ABOVE, right: beside, bottom: MARGIN_ABOVE, left: beside };
}
