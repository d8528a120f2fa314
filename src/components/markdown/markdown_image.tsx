import type { ReactNode } from "react";
import { type StyleProp, Text, type TextStyle } from "react-native";
import { MarkdownLink } from "@/components/markdown/markdown_link";

interface MarkdownImageProps {
  source: string;
  /** Where the link led that the picture stood in. */
  linkDestination?: string;
  textStyle?: StyleProp<TextStyle>;
  linkStyle?: StyleProp<TextStyle>;
  /** The alternative text. */
  children: ReactNode;
}

/** A picture by its alternative text, which leads to it. */
export function MarkdownImage({
  source,
  linkDestination,
  textStyle,
  linkStyle,
  children,
}: MarkdownImageProps) {
  return (
    <Text style={textStyle}>
      <MarkdownLink href={linkDestination ?? source} style={linkStyle}>
        {children || source}
      </MarkdownLink>
    </Text>
  );
}
