import { Text, type TextProps } from "react-native";
import { join } from "@/components/join";
import { useFormatter } from "@/i18n/formatter_context";
import type { RichMessageValues } from "@/i18n/message";

interface LocalizedTextProps extends Omit<TextProps, "id" | "children"> {
  id: string;
  defaultMessage?: string;
  /** A value may be a view element: it keeps its own style and press handler inside the sentence. */
  values?: RichMessageValues;
}

export function LocalizedText({ id, defaultMessage, values, ...textProps }: LocalizedTextProps) {
  const parts = useFormatter().formatParts({ id, defaultMessage }, values);
  return <Text {...textProps}>{join(parts)}</Text>;
}
