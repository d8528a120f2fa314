import type { TextStyle } from "react-native";

export const codeFont = "monospace";

/** For a text of one line: keeps its blanks. */
export const codeLineStyle: TextStyle = {};
