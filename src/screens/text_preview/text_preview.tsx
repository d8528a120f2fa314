import { CodeLines } from "@/components/code_lines";
import type { ScreenProps } from "@/components/navigator/screen_props";

/** The text of a file. */
export const TextPreview = ({ content }: ScreenProps["TextPreview"]) => (
  <CodeLines content={content} alignsNumbers />
);
