import { useState } from "react";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { QuickTextInput } from "@/components/quick_text_input";
import { SettingsPage } from "@/components/settings/settings_page";
import { SettingsSection } from "@/components/settings/settings_section";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { KEYWORDS_FIELD, KEYWORDS_HELP } from "@/screens/notification_settings_mentions/keywords_texts";

/** Room for many words that count as mentions. Whoever opened it gets them back as they were typed. */
export function NotificationSettingsMentionsKeywords({
  keywords: given,
  onBack,
}: ScreenProps["NotificationSettingsMentionsKeywords"]) {
  const theme = useTheme();
  const { pop } = useScreen();
  const [keywords, setKeywords] = useState(given);
  useScreenEvents({ willDisappear: () => onBack(keywords) });
  return (
    <SettingsPage>
      <SettingsSection footer={KEYWORDS_HELP}>
        <QuickTextInput
          value={keywords}
          onChangeText={setKeywords}
          onSubmitEditing={() => void pop()}
          placeholder={KEYWORDS_FIELD}
          placeholderTextColor={changeOpacity(theme.centerChannelColor, 0.4)}
          autoFocus
          multiline
          submitBehavior="blurAndSubmit"
          returnKeyType="done"
          autoCapitalize="none"
          autoCorrect={false}
          textAlignVertical="top"
          underlineColorAndroid="transparent"
          style={getStyles(theme).field}
        />
      </SettingsSection>
    </SettingsPage>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelBg, centerChannelColor, linkColor }) => ({
  field: {
    height: 150,
    padding: 15,
    fontSize: 15,
    color: centerChannelColor,
    backgroundColor: centerChannelBg,
    outlineColor: linkColor,
  },
}));
