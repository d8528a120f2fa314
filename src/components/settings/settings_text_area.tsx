/*
 * Wraps QuickTextInput with defaults for a multiline field that takes the focus when it appears
 * and leaves capitals and spelling alone. The caller's props are spread last, so each of them wins
 * over the default of the same name, even when it is passed as undefined.
 */
import type { ComponentProps } from "react";
import { QuickTextInput } from "@/components/quick_text_input";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";

/** Room for a longer text, in a section of its own. */
export function SettingsTextArea(settings: ComponentProps<typeof QuickTextInput>) {
  const theme = useTheme();
  return (
    <QuickTextInput
      placeholderTextColor={changeOpacity(theme.centerChannelColor, 0.4)}
      autoFocus
      multiline
      returnKeyType="done"
      autoCapitalize="none"
      autoCorrect={false}
      textAlignVertical="top"
      underlineColorAndroid="transparent"
      style={getStyles(theme).field}
      {...settings}
    />
  );
}

/**
 * A style from the caller replaces this one as a whole, height and colours included.
 */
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
