import type { UserNotifyProps, UserRecord } from "@/model/types/users";

/** How somebody is notified: as they have set it, as a whole, or else by default. */
export function getNotificationProps(
  user?: Pick<UserRecord, "username" | "first_name"> & { notify_props?: Partial<UserNotifyProps> },
): Partial<UserNotifyProps> {
  return (
    user?.notify_props ?? {
      channel: "true",
      comments: "any",
      desktop: "all",
      desktop_sound: "true",
      email: "true",
      mention_keys: user ? `${user.username},@${user.username}` : "",
      push: "mention",
      push_status: "online",
      first_name: user?.first_name ? "true" : "false",
    }
  );
}

interface MentionKeys {
  /** Separated by commas. */
  keywords: string;
  /** Whether the username counts, too. */
  usernameMention: boolean;
}

export function readMentionKeys(mentionKeys = "", username = ""): MentionKeys {
  const keys = mentionKeys.split(",");
  const place = username === "" ? -1 : keys.indexOf(username);
  return {
    keywords: keys.filter((_, index) => index !== place).join(),
    usernameMention: place >= 0,
  };
}

/** The words without blanks, the username last. */
export function writeMentionKeys({ keywords, usernameMention }: MentionKeys, username: string): string {
  const words = keywords === "" ? [] : keywords.split(",").map((word) => word.replace(/\s/g, ""));
  return [...words, ...(usernameMention ? [username] : [])].join();
}
