import { Navigator } from "@/components/navigator/navigator";
import { dismissKeyboard } from "@/platform/views/keyboard";

export function showUserProfile(userId: string): void {
  dismissKeyboard();
  Navigator.showModal({
    screen: "UserProfile",
    title: { id: "mobile.routes.user_profile", defaultMessage: "Profile" },
    passProps: { userId },
  });
}
