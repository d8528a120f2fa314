import type { TextStyle } from "react-native";

export const codeFont = "monospace";

/** For a text of one line: keeps its blanks. */
export const codeLineStyle: TextStyle = {};

/** For code within a line of text: keeps the other font from making the line higher. */
export const codeSpanStyle: TextStyle = {};
