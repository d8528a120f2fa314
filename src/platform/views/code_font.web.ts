/*
 * Styles code for the browser: its fonts, blanks that stay as written, and tighter spans within
 * text.
 */
import type { TextStyle } from "react-native";

export const codeFont = "ui-monospace, SFMono-Regular, Menlo, Consolas, Liberation Mono, monospace";

export const codeLineStyle: TextStyle = { ...({ whiteSpace: "pre", tabSize: 4 } as object) };

export const codeSpanStyle: TextStyle = { lineHeight: 15, paddingHorizontal: 3, paddingVertical: 1 };
