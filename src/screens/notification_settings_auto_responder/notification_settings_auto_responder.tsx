/*
 * Edits the automatic reply and whether it is on. Changes stay in isWanted and typed, which are
 * undefined until the user touches them, so that the stored values show through until then. When
 * the screen is about to disappear, saveUserNotifyProps compares the two and saves only if
 * something that matters has changed.
 */
import { useState } from "react";
import { useScreenEvents } from "@/components/navigator/use_screen";
import { SettingsPage } from "@/components/settings/settings_page";
import { SettingsNote, SettingsSection, SettingsToggle } from "@/components/settings/settings_section";
import { SettingsTextArea } from "@/components/settings/settings_text_area";
import { useSaveNotifyProps } from "@/components/settings/use_save_notify_props";
import { useSelector } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { General } from "@/model/constants/general";
import { getNotificationProps } from "@/model/people/notify_props";
import { getCurrentUser, getCurrentUserId } from "@/selectors/common";
import { getStatusForUserId } from "@/selectors/users";
import type { StoreState } from "@/state/types/store";

/**
 * Notify props hold flags as the strings "true" and "false", not as booleans.
 */
const toFlag = (isOn: boolean) => (isOn ? "true" : "false");

/** The status has a say in it, since it may be ended without this screen. */
const sendsReplies = (state: StoreState): boolean =>
  getStatusForUserId(state, getCurrentUserId(state)) === General.OUT_OF_OFFICE &&
  Boolean(getNotificationProps(getCurrentUser(state)).auto_responder_active);

/** A reply that the server gives to direct messages while the user is away. It is saved when the screen is left. */
export function NotificationSettingsAutoResponder() {
  const save = useSaveNotifyProps({
    id: "mobile.notification_settings.auto_responder_short",
    defaultMessage: "Automatic Replies",
  });
  const { formatMessage } = useFormatter();
  // True only while the status is out of office and the stored flag is on. This, not the flag
  // alone, is what the toggle starts from and what a change is measured against.
  const isReplying = useSelector(sendsReplies);
  const stored = getNotificationProps(useSelector(getCurrentUser));
  const { auto_responder_message: storedMessage } = stored;
  const defaultReply = formatMessage({
    id: "mobile.notification_settings.auto_responder.default_message",
    defaultMessage: "Hello, I am out of office and unable to respond to messages.",
  });
  // Undefined means untouched, which differs from false: if replies are on and the user turns them
  // off, ?? keeps the false, where || would turn them on again.
  const [isWanted, setIsWanted] = useState<boolean>();
  const [typed, setTyped] = useState<string>();
  const isActive = isWanted ?? isReplying;
  // Two operators on purpose: ?? keeps an emptied field empty while the user writes, whereas ||
  // puts the default in place of a stored message that is empty.
  const message = typed ?? (storedMessage || defaultReply);

  // A flipped toggle is saved in either direction. A new text alone is saved only while replies
  // are on, so text typed before turning the toggle on and off again is dropped if replies were
  // off at the start. A field left empty is saved as the default reply.
  const saveUserNotifyProps = () => {
    const reply = message || defaultReply;
    // The default shown for want of a stored message is no edit, hence the test of typed. Typing
    // and then restoring the stored text is none either.
    const hasNewReply = typed !== undefined && reply !== storedMessage;
    if (isActive !== isReplying || (isActive && hasNewReply)) {
      // The second argument is the stored props with the flag corrected by isReplying: a flag
      // still "true" after the status has ended goes in as "false", so that turning replies on
      // again counts as a change from it.
      save(
        { auto_responder_active: toFlag(isActive), auto_responder_message: reply },
        { ...stored, auto_responder_active: toFlag(isReplying) },
      );
    }
  };
  // The function is made at every render and so closes over the toggle and text as last shown.
  useScreenEvents({ willDisappear: saveUserNotifyProps });
  const placeholder = {
    id: "mobile.notification_settings.auto_responder.message_placeholder",
    defaultMessage: "Message",
  };
  // The message is edited only while replies are on. What was typed lives in this component, not
  // in the text area, so it survives turning the toggle off and on.
  return (
    <SettingsPage>
      <SettingsSection>
        <SettingsToggle
          label={{ id: "mobile.notification_settings.auto_responder.enabled", defaultMessage: "Enabled" }}
          isOn={isActive}
          onChange={setIsWanted}
        />
      </SettingsSection>
      {isActive && (
        <SettingsSection
          header={{
            id: "mobile.notification_settings.auto_responder.message_title",
            defaultMessage: "CUSTOM MESSAGE",
          }}
        >
          <SettingsTextArea
            value={message}
            onChangeText={setTyped}
            placeholder={placeholder}
            submitBehavior="newline"
          />
        </SettingsSection>
      )}
      <SettingsNote
        text={{
          id: "mobile.notification_settings.auto_responder.footer_message",
          defaultMessage:
            "Set a custom message that will be automatically sent in response to Direct Messages. Mentions in Public and Private Channels will not trigger the automated reply. Enabling Automatic Replies sets your status to Out of Office and disables email and push notifications.",
        }}
      />
    </SettingsPage>
  );
}
