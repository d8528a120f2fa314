/*
 * Shows an activity sentence about many people in a short form, the first name and a pressable
 * count of the others, and swaps it for the full list on a press. Both forms choose their wording
 * from `ACTIVITY_TEXTS` by `change`.
 */
import { useState } from "react";
import { Text, type TextStyle } from "react-native";
import { LocalizedText } from "@/components/localized_text";
import { Markdown } from "@/components/markdown/markdown";
import { getMarkdownTextStyles } from "@/components/markdown/markdown_styles";
import { TranslatedMarkdownText } from "@/components/markdown/translated_markdown_text";
import { changeOpacity } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { ActivitySentence } from "@/model/posts/activity_sentences";
import { ACTIVITY_TEXTS } from "@/model/posts/activity_texts";
import { PressableText } from "@/platform/views/pressable_text";

interface LastUsersMessageProps extends ActivitySentence {
  style: TextStyle;
}

/** Counts all people but the first until somebody asks for their names. */
export function LastUsersMessage({ change, names, actor, style }: LastUsersMessageProps) {
  const { formatMessage } = useFormatter();
  const theme = useTheme();
  const textStyles = getMarkdownTextStyles(theme);
  // Goes from false to true only; the list stays open until the component is unmounted.
  const [isExpanded, setIsExpanded] = useState(false);
  if (isExpanded) {
    const id = ACTIVITY_TEXTS[change].many;
    // The last name is split off because the text places it separately: ["ann", "bob", "cy"] gives
    // `users` "ann, bob" and `lastUser` "cy".
    const values = { users: names.slice(0, -1).join(", "), lastUser: names.at(-1) ?? "", actor };
    return <Markdown value={formatMessage({ id }, values)} baseTextStyle={style} />;
  }
  const [firstUser = ""] = names;
  // The sentence is put together from separately translated pieces, as only the middle one can be
  // pressed. With three names, `numOthers` is 3 - 1 = 2, since the first is already named.
  return (
    <Text style={style}>
      <TranslatedMarkdownText
        id="last_users_message.first"
        values={{ firstUser }}
        style={style}
        textStyles={textStyles}
      />
      <Text> </Text>
      <PressableText
        style={{ color: changeOpacity(theme.linkColor, 0.8) }}
        onPress={() => setIsExpanded(true)}
      >
        <LocalizedText id="last_users_message.others" values={{ numOthers: names.length - 1 }} />
      </PressableText>
      <TranslatedMarkdownText
        id={ACTIVITY_TEXTS[change].ofOthers}
        values={{ actor }}
        style={style}
        textStyles={textStyles}
      />
    </Text>
  );
}
