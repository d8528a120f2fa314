import { useEffect } from "react";
import { Navigator, openScreens } from "@/components/navigator/navigator";
import type { ScreenName } from "@/components/navigator/screen_props";
import { useSelector } from "@/components/store_hooks";
import { useTheme } from "@/components/use_theme";
import { shouldShowTermsOfService } from "@/selectors/users";
import { useLiveValue } from "@/utils/live_value";

/** With these the app waits, or somebody is still signing in. */
const SCREENS_BEFORE: readonly ScreenName[] = ["Root", "SelectServer", "LoginOptions", "Login"];

/**
 * New terms of service stand before everything that a user who is signed in can do, without exception: whatever screen
 * the app has opened with, and also when they come while it is in use.
 */
export function TermsGuard(): null {
  const { centerChannelBg, centerChannelColor, buttonBg } = useTheme();
  const [root] = useLiveValue(openScreens);
  const mustAgree = useSelector(shouldShowTermsOfService);
  const isDue = mustAgree && root !== undefined && !SCREENS_BEFORE.includes(root.name);
  useEffect(() => {
    if (isDue) {
      Navigator.showModal({
        screen: "TermsOfService",
        staysOnTop: true,
        navigatorStyle: {
          barBackgroundColor: centerChannelBg,
          barTextColor: centerChannelColor,
          barButtonColor: buttonBg,
        },
        passProps: { closeButton: { type: "material", name: "close" } },
      });
    }
    // Another first screen has taken the place of all others, the terms among them.
  }, [isDue, root?.id]);
  return null;
}
