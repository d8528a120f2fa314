import { Navigator } from "@/components/navigator/navigator";
import type { MessageFormatter } from "@/i18n/formatter";
import { dismissKeyboard } from "@/platform/views/keyboard";

export function showUserProfile({ formatMessage }: MessageFormatter, userId: string): void {
  dismissKeyboard();
  Navigator.showModal({
    screen: "UserProfile",
    title: formatMessage({ id: "mobile.routes.user_profile", defaultMessage: "Profile" }),
    passProps: { userId },
  });
}
