import { Navigator } from "@/components/navigator/navigator";
import type { MessageFormatter } from "@/i18n/formatter";

export const showUserProfile = ({ formatMessage }: MessageFormatter, userId: string): void =>
  Navigator.showModal({
    screen: "UserProfile",
    title: formatMessage({ id: "mobile.routes.user_profile", defaultMessage: "Profile" }),
    passProps: { userId },
  });
