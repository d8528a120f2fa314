/*
 * Translates the texts of the account setting into the values of the user's notification fields.
 * Each reader is built once from a table of texts and a fallback, and an unknown or missing text
 * gives the fallback.
 */
import type { UserNotifyProps } from "@/model/types/users";
import type { AccountSettingRecord } from "@/model/types/vendor";

/** What the account setting says in words, by the value that it stands for. */
function makeReader<Value extends string>(values: Readonly<Record<string, Value>>, otherwise: Value) {
  // A Map finds only the texts listed; a plain object would also answer to inherited names such as
  // constructor.
  const valueByText = new Map(Object.entries(values));
  return (text: string): Value => valueByText.get(text) ?? otherwise;
}

/**
 * Serves both desktop and push choices. Never is not in the table and so becomes none.
 */
const readActivity = makeReader<UserNotifyProps["desktop"]>(
  { "For All Activity": "all", "Only Mentions and Direct Messages": "mention" },
  "none",
);

const readSound = makeReader<UserNotifyProps["desktop_sound"]>({ On: "true" }, "false");

const readSeconds = makeReader(
  { "3 Seconds": "3", "5 Seconds": "5", "10 Seconds": "10", Unlimited: "28800" },
  "5",
);

const readStatus = makeReader<UserNotifyProps["push_status"]>(
  { "Online, Away or Offline": "online", "Away or Offline": "away" },
  "offline",
);

export function readNotifyProps(setting: AccountSettingRecord): Partial<UserNotifyProps> {
  // All five fields are set each time, so a setting left out overwrites the held choice with its
  // fallback when the caller merges the result.
  return {
    desktop: readActivity(setting.desktop_notifications),
    desktop_sound: readSound(setting.desktop_sound),
    desktop_duration: readSeconds(setting.desktop_notification_duration),
    push: readActivity(setting.mobile_push_notifications_send),
    push_status: readStatus(setting.mobile_push_notifications_trigger),
  };
}
