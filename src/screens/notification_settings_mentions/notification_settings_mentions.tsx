/*
 * Lets the user choose which words and which thread replies count as mentions, and holds the edits
 * back until the screen disappears. The stored props are read from the current user, the edits lie
 * over them in local state, and the rows show the merged result. Keywords travel apart from the
 * other edits, because they share one stored string with the username and have to be split out and
 * joined again.
 */
import { useState } from "react";
import { useScreenEvents } from "@/components/navigator/use_screen";
import { ChoiceSetting } from "@/components/settings/choice_dialog";
import { SettingsPage } from "@/components/settings/settings_page";
import { SettingsSection, SettingsToggle } from "@/components/settings/settings_section";
import { useSaveNotifyProps } from "@/components/settings/use_save_notify_props";
import { useSelector } from "@/components/store_hooks";
import { getNotificationProps, readMentionKeys, writeMentionKeys } from "@/model/people/notify_props";
import type { UserNotifyProps } from "@/model/types/users";
import { KeywordsSetting } from "@/screens/notification_settings_mentions/keywords_setting";
import { getCurrentUser } from "@/selectors/common";

const REPLIES = [
  {
    value: "any",
    label: {
      id: "mobile.account_notifications.threads_start_participate",
      defaultMessage: "Threads that I start or participate in",
    },
  },
  {
    value: "root",
    label: { id: "mobile.account_notifications.threads_start", defaultMessage: "Threads that I start" },
  },
  {
    value: "never",
    label: { id: "mobile.account_notifications.threads_mentions", defaultMessage: "Mentions in threads" },
  },
] as const;

/**
 * Notify props keep their switches as the strings "true" and "false", so a boolean must not get
 * into them.
 */
const toFlag = (isOn: boolean) => (isOn ? "true" : "false");

/** Which words, and which replies, notify the user. All of it is saved when the screen is left. */
export function NotificationSettingsMentions() {
  const save = useSaveNotifyProps({
    id: "mobile.notification_settings.mentions_replies",
    defaultMessage: "Mentions and Replies",
  });
  const user = useSelector(getCurrentUser);
  // Here `first_name` is the user's name, whereas the `first_name` taken from the props below is a
  // switch. Without a user both names are empty, and the row for the first name is left out.
  const { username = "", first_name: firstName = "" } = user ?? {};
  const stored = getNotificationProps(user);
  // Holds just the props touched on this screen; spread last, they win over the stored ones.
  const [changes, setChanges] = useState<Partial<UserNotifyProps>>({});
  const { first_name, channel, comments } = { ...stored, ...changes };
  // The username has no switch here. Whether it was among the keys is remembered so that it can be
  // handed back on saving.
  const { keywords: storedKeywords, usernameMention } = readMentionKeys(stored.mention_keys, username);
  const [newKeywords, setNewKeywords] = useState<string>();
  // Undefined means untouched. A field that was emptied gives "", which `??` keeps, so clearing
  // "lunch" does not bring "lunch" back.
  const keywords = newKeywords ?? storedKeywords;
  const change = (next: Partial<UserNotifyProps>) => setChanges({ ...changes, ...next });
  useScreenEvents({
    // An empty `comments` is saved as "any", the same choice that the row shows for it.
    willDisappear: () =>
      save(
        {
          ...changes,
          comments: comments || "any",
          mention_keys: writeMentionKeys({ keywords, usernameMention }, username),
        },
        stored,
      ),
  });
  const replies = REPLIES.find(({ value }) => value === comments) ?? REPLIES[0];
  return (
    <SettingsPage>
      <SettingsSection>
        {firstName !== "" && (
          <SettingsToggle
            label={firstName}
            description={{
              id: "mobile.notification_settings.mentions.sensitiveName",
              defaultMessage: "Your case sensitive first name",
            }}
            isOn={first_name === "true"}
            onChange={(isOn) => change({ first_name: toFlag(isOn) })}
          />
        )}
        <SettingsToggle
          label="@channel, @all, @here"
          description={{
            id: "mobile.notification_settings.mentions.channelWide",
            defaultMessage: "Channel-wide mentions",
          }}
          isOn={channel === "true"}
          onChange={(isOn) => change({ channel: toFlag(isOn) })}
        />
        <KeywordsSetting keywords={keywords} onChange={setNewKeywords} />
        <ChoiceSetting
          label={{ id: "user.settings.notifications.comments", defaultMessage: "Reply notifications" }}
          description={replies.label}
          title={{
            id: "mobile.notification_settings.mentions.reply_title",
            defaultMessage: "Send Reply notifications for",
          }}
          choices={REPLIES}
          chosen={replies.value}
          onSave={(value) => change({ comments: value })}
        />
      </SettingsSection>
    </SettingsPage>
  );
}
