import { CodeLines } from "@/components/code_lines";
import type { ScreenProps } from "@/components/navigator/screen_props";

/** The whole of a code block. */
export const Code = ({ content }: ScreenProps["Code"]) => <CodeLines content={content} />;
