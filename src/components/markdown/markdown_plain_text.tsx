import { Text } from "react-native";
import { parse } from "@/model/markdown/parser";
import { getPlainWords } from "@/model/markdown/plain_words";

/** The words of a text, to be drawn in the look of the text around it. */
export function MarkdownPlainText({ value }: { value: string }) {
  return <Text>{getPlainWords(parse(value))}</Text>;
}
