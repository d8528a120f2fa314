/*
 * Edits the mention keywords in a text area on a screen of their own. The text lives in local
 * state, which starts from what the opener passed in, and goes back through `onBack` when the
 * screen disappears.
 */
import { useState } from "react";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { SettingsPage } from "@/components/settings/settings_page";
import { SettingsSection } from "@/components/settings/settings_section";
import { SettingsTextArea } from "@/components/settings/settings_text_area";
import { KEYWORDS_FIELD, KEYWORDS_HELP } from "@/screens/notification_settings_mentions/keywords_texts";

/** Room for many words that count as mentions. Whoever opened it gets them back as they were typed. */
export function NotificationSettingsMentionsKeywords({
  keywords: given,
  onBack,
}: ScreenProps["NotificationSettingsMentionsKeywords"]) {
  const { pop } = useScreen();
  const [keywords, setKeywords] = useState(given);
  // Submitting merely pops the screen. The handing over hangs on the disappearance, so leaving by
  // another way returns the text too.
  useScreenEvents({ willDisappear: () => onBack(keywords) });
  return (
    <SettingsPage>
      <SettingsSection footer={KEYWORDS_HELP}>
        <SettingsTextArea
          value={keywords}
          onChangeText={setKeywords}
          onSubmitEditing={() => void pop()}
          placeholder={KEYWORDS_FIELD}
          submitBehavior="blurAndSubmit"
        />
      </SettingsSection>
    </SettingsPage>
  );
}
