import { openScreens } from "@/components/navigator/navigator";
import { isCard } from "@/components/navigator/navigator_root";
import { useTheme } from "@/components/use_theme";
import { useCardMargins } from "@/platform/views/card_margins";
import { StatusBarStyle } from "@/platform/views/status_bar";
import { isAppLocked } from "@/shell/device_gate";
import { useLiveValue } from "@/utils/live_value";

/** Suits the system's bar to what lies at the upper edge of the window. */
export function ThemedStatusBar() {
  const { sidebarHeaderBg } = useTheme();
  const isLocked = useLiveValue(isAppLocked);
  const screens = useLiveValue(openScreens);
  const hasCards = useCardMargins() !== undefined;
  // Cards, and overlays without a bar of their own, leave the edge to another screen.
  const screen = screens.findLast((open) =>
    open.overlay ? open.style.barBackgroundColor : !(hasCards && isCard(open, screens[0])),
  );
  const ownColor = isLocked ? undefined : screen?.style.barBackgroundColor;
  return (isLocked || screen) && <StatusBarStyle color={ownColor ?? sidebarHeaderBg} />;
}
