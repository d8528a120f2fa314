import type { Ref } from "react";
import { StyleSheet, Text, TextInput, type TextInputProps, View } from "react-native";
import { GlobalStyles, PLACEHOLDER_COLOR } from "@/components/sign_in/global_styles";

/** So many letters fit into the field on a phone; Chinese and Japanese ones are as wide as two. */
const GREATEST_WIDTH = 32;

const WIDE_LETTER = /[\u1100-\u11ff\u2e80-\ud7ff\uf900-\ufaff\uff00-\uff60]/g;

export const fitsIntoField = (text: string): boolean =>
  text.length + (text.match(WIDE_LETTER)?.length ?? 0) <= GREATEST_WIDTH;

interface LoginFieldProps extends Omit<TextInputProps, "accessibilityLabel" | "placeholder" | "style"> {
  ref?: Ref<TextInput>;
  label: string;
  /** Puts the label above the field, where it can have several lines. */
  isLabelAbove: boolean;
}

export function LoginField({ label, isLabelAbove, ...input }: LoginFieldProps) {
  return (
    <View style={styles.field}>
      {isLabelAbove && (
        <Text aria-hidden style={styles.label}>
          {label}
        </Text>
      )}
      <TextInput
        {...input}
        accessibilityLabel={label}
        autoCapitalize="none"
        autoCorrect={false}
        disableFullscreenUI
        placeholder={isLabelAbove ? undefined : label}
        placeholderTextColor={PLACEHOLDER_COLOR}
        style={GlobalStyles.inputBoxRounded}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  field: { alignSelf: "stretch" },
  label: { marginBottom: 6, marginLeft: 18, color: "#ffffff", fontSize: 14, lineHeight: 19 },
});
