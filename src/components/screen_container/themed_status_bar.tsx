import { useTheme } from "@/components/use_theme";
import { StatusBarStyle } from "@/platform/views/status_bar";

/** Suits the system's status bar to the bar beneath it, for as long as its screen is shown. */
export function ThemedStatusBar() {
  const { sidebarHeaderBg } = useTheme();
  return <StatusBarStyle color={sidebarHeaderBg} />;
}
