import { Navigator } from "@/components/navigator/navigator";
import { dismissKeyboard } from "@/platform/views/keyboard";

/** In a stack of its own, or on top of the screen whose `push` is given. */
export function showUserProfile(userId: string, open = Navigator.showModal): void {
  dismissKeyboard();
  open({
    screen: "UserProfile",
    title: { id: "mobile.routes.user_profile", defaultMessage: "Profile" },
    passProps: { userId },
  });
}
