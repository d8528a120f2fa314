/*
 * Turns one element of an integration's dialog into a form field: a text input for "text" and
 * "textarea", a selector for "select", and nothing for other types. Label, help and error are
 * gathered once in frame and shared by both kinds. Changes go up through onChange under the
 * element's name, and the text fields show the value that comes back down.
 */
import { useId, useState } from "react";
import type { KeyboardTypeOptions } from "react-native";
import { FieldFrame } from "@/components/form/field_frame";
import { SelectorField } from "@/components/form/selector_field";
import { TextSetting } from "@/components/form/text_setting";
import type { DialogValue } from "@/model/integrations/dialog_elements";
import type { ChoiceOption, DialogElementRecord } from "@/model/types/integrations";

interface DialogElementFieldProps {
  element: DialogElementRecord;
  value: DialogValue;
  errorText?: string;
  onChange: (name: string, value: DialogValue) => void;
}

/**
 * A subtype that isn't listed, or none at all, gives undefined and leaves the choice of keyboard
 * to TextSetting.
 */
const KEYBOARDS = new Map<string | undefined, KeyboardTypeOptions>([
  ["email", "email-address"],
  ["number", "numeric"],
  ["tel", "phone-pad"],
  ["url", "url"],
]);

/**
 * Used when the element sets no max_length, or sets it to 0.
 */
const MOST_CHARACTERS = { text: 150, textarea: 3000 };

/** A field of a dialog, in the form that the integration wants. */
export function DialogElementField({ element, value, errorText, onChange }: DialogElementFieldProps) {
  const { name, type, subtype, placeholder, optional } = element;
  // The selector needs the whole option, but onChange passes on only its value, so the option is
  // kept here.
  const [chosen, setChosen] = useState<ChoiceOption>();
  const errorId = useId();
  const frame = {
    label: element.display_name ?? "",
    optional,
    showRequiredAsterisk: true,
    helpText: element.help_text,
    errorText,
  };
  if (type === "text" || type === "textarea") {
    // Text such as "42a" goes up as the number 42. An emptied field gives NaN, which is falsy and
    // so is shown as an empty field again.
    const isNumber = type === "text" && subtype === "number";
    return (
      <TextSetting
        {...frame}
        id={name}
        value={value ? String(value) : ""}
        onChange={(_name, text) => onChange(name, isNumber ? Number.parseInt(text, 10) : text)}
        placeholder={placeholder}
        maxLength={element.max_length || MOST_CHARACTERS[type]}
        multiline={type === "textarea"}
        keyboardType={type === "text" ? KEYBOARDS.get(subtype) : undefined}
      />
    );
  }
  if (type === "select") {
    // The same errorId goes to the frame and the selector, to the latter only while there is an
    // error text.
    return (
      <FieldFrame {...frame} errorId={errorId}>
        <SelectorField
          label={element.display_name}
          errorId={errorText && errorId}
          placeholder={placeholder}
          dataSource={element.data_source}
          options={element.options}
          selected={chosen}
          onSelected={(option) => {
            setChosen(option);
            onChange(name, option.value);
          }}
          roundedBorders={false}
        />
      </FieldFrame>
    );
  }
  return null;
}
