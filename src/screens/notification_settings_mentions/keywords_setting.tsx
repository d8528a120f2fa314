/*
 * Shows the keywords as a row of the settings and edits them in a dialog. What is typed stays in
 * this component until it is saved, when the whole text goes to onChange; the caller keeps the
 * keywords and passes them back in.
 */
import { useState } from "react";
import { TextInput } from "react-native";
import { SaveDialog } from "@/components/dialog/save_dialog";
import { DialogNote } from "@/components/settings/choice_dialog";
import { SettingsSectionItem } from "@/components/settings/settings_section";
import { makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { KEYWORDS_FIELD, KEYWORDS_HELP } from "@/screens/notification_settings_mentions/keywords_texts";

const KEYWORDS = { id: "mobile.notification_settings_mentions.keywords", defaultMessage: "Keywords" };

/**
 * The keywords travel as one string in both directions. Nothing here splits, trims or checks it,
 * so onChange gets the text just as it was typed.
 */
interface KeywordsSettingProps {
  keywords: string;
  onChange: (keywords: string) => void;
}

/** The words that count as mentions, and the dialog in which they are written. */
export function KeywordsSetting({ keywords, onChange }: KeywordsSettingProps) {
  const theme = useTheme();
  const { formatMessage } = useFormatter();
  const [isOpen, setIsOpen] = useState(false);
  // Undefined until the first edit. An emptied field is "" and stays so under ??, which lets the
  // user delete all keywords.
  const [typed, setTyped] = useState<string>();
  const text = typed ?? keywords;
  // Forgetting the typed text is what makes cancelling work: the dialog next opens with the
  // caller's keywords, not with the abandoned edit.
  const close = () => {
    setTyped(undefined);
    setIsOpen(false);
  };
  // Runs for the dialog's save button and for the keyboard's done key alike. If nothing was typed,
  // onChange gets the present keywords again.
  const save = () => {
    onChange(text);
    close();
  };
  // The row shows the saved keywords, not those being typed, and the field's own text when there
  // are none.
  return (
    <>
      <SettingsSectionItem
        label={KEYWORDS}
        description={keywords || KEYWORDS_FIELD}
        onPress={() => setIsOpen(true)}
      />
      <SaveDialog isOpen={isOpen} title={KEYWORDS} onCancel={close} onSave={save}>
        <DialogNote text={KEYWORDS_FIELD} />
        <TextInput
          accessibilityLabel={formatMessage(KEYWORDS_FIELD)}
          value={text}
          onChangeText={setTyped}
          onSubmitEditing={save}
          autoFocus
          autoCapitalize="none"
          autoCorrect={false}
          disableFullscreenUI
          returnKeyType="done"
          underlineColorAndroid="transparent"
          style={getStyles(theme).field}
        />
        <DialogNote text={KEYWORDS_HELP} />
      </SaveDialog>
    </>
  );
}

/**
 * The colours depend on the theme, so the style is looked up with it at each render.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor, linkColor }) => ({
  field: {
    minHeight: 44,
    paddingHorizontal: 2,
    borderBottomWidth: 1,
    borderBottomColor: linkColor,
    fontSize: 15,
    color: centerChannelColor,
    // The line below the field shows that it has the focus.
    outlineStyle: "solid",
    outlineWidth: 0,
  },
}));
