import { useState } from "react";
import { SaveDialog } from "@/components/dialog/save_dialog";
import { LocalizedText } from "@/components/localized_text";
import { RadioOptionGroup } from "@/components/radio_option_group";
import { SettingsSectionItem } from "@/components/settings/settings_section";
import { fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import type { FilledMessage, MessageDescriptor, ShownText } from "@/i18n/message";

interface Option<Value extends string> {
  value: Value;
  label: ShownText;
}

interface ChoiceDialogProps<Value extends string> {
  isOpen: boolean;
  title: MessageDescriptor;
  choices: readonly Option<Value>[];
  /** What holds now. */
  chosen: Value | undefined;
  help?: FilledMessage;
  /** Hears each choice before it is saved. */
  onTry?: (value: Value) => void;
  onSave: (value: Value) => void;
  onClose: () => void;
}

/** Offers the choices of one setting, and saves the one that was made with a press on Save. */
export function ChoiceDialog<Value extends string>({
  isOpen,
  title,
  choices,
  chosen,
  help,
  onTry,
  onSave,
  onClose,
}: ChoiceDialogProps<Value>) {
  const { formatMessage } = useFormatter();
  const [tried, setTried] = useState<Value>();
  const current = tried ?? chosen;
  const close = () => {
    setTried(undefined);
    onClose();
  };
  const save = () => {
    if (current !== undefined) {
      onSave(current);
    }
    close();
  };
  const name = formatMessage(title);
  return (
    <SaveDialog isOpen={isOpen} title={name} onCancel={close} onSave={save}>
      <RadioOptionGroup
        name={name}
        options={choices.map(({ value, label }) => ({
          value,
          label: formatMessage(label),
          checked: value === current,
        }))}
        onSelect={(value) => {
          setTried(value);
          onTry?.(value);
        }}
      />
      {help && <DialogNote text={help} />}
    </SaveDialog>
  );
}

/** Explains a setting in its dialog. */
export function DialogNote({ text }: { text: FilledMessage }) {
  return <LocalizedText {...text} style={getStyles(useTheme()).note} />;
}

interface ChoiceSettingProps<Value extends string>
  extends Omit<ChoiceDialogProps<Value>, "isOpen" | "onClose" | "title"> {
  label: MessageDescriptor;
  description: ShownText;
  /** Of the dialog, when the label doesn't serve. */
  title?: MessageDescriptor;
  /** Why there is nothing to choose. */
  refusal?: MessageDescriptor;
}

/** A row that says what holds, and lets people choose something else in a dialog. */
export function ChoiceSetting<Value extends string>({
  label,
  description,
  title = label,
  refusal,
  ...dialog
}: ChoiceSettingProps<Value>) {
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  return (
    <>
      <SettingsSectionItem label={label} description={description} onPress={() => setIsOpen(true)} />
      {refusal ? (
        <SaveDialog isOpen={isOpen} title={title} onCancel={close}>
          <DialogNote text={refusal} />
        </SaveDialog>
      ) : (
        <ChoiceDialog {...dialog} isOpen={isOpen} title={title} onClose={close} />
      )}
    </>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  note: { marginTop: 8, fontSize: 13, lineHeight: 18, color: fadeText(centerChannelColor) },
}));
