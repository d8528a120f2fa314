/*
 * Draws a single line with a paperclip and the names of a post's files, taken from the store. It
 * only reads; nothing here requests files that the store lacks.
 */
import { useState } from "react";
import { Text, View } from "react-native";
import { useSelector } from "react-redux";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { makeGetFilesForPost } from "@/selectors/files";
import type { StoreState } from "@/state/types/store";

/** Says that files hang on the post, and how they are called. */
export function PostFileNames({ postId, fileCount }: { postId: string; fileCount: number }) {
  const styles = getStyles(useTheme());
  // Passed as an initializer, so each mounted line keeps a selector of its own across renders.
  const [getFiles] = useState(makeGetFilesForPost);
  const files = useSelector((state: StoreState) => getFiles(state, postId));
  // Until the store has files for the post, the number stands in for the names: with a `fileCount`
  // of 3, the line reads "3".
  return (
    <View style={styles.line}>
      <VectorIcon type="fontawesome" name="paperclip" size={13} style={styles.text} />
      <Text style={[styles.text, styles.names]} numberOfLines={1}>
        {files.length > 0 ? files.map(({ name }) => name).join(", ") : fileCount}
      </Text>
    </View>
  );
}

/**
 * `flexShrink` lets the names give way to the width of the row, so that a long list is cut off at
 * one line.
 */
const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  line: { flexDirection: "row", alignItems: "center", gap: 6, marginTop: 4 },
  text: { fontSize: 13, lineHeight: 20, color: changeOpacity(centerChannelColor, 0.75) },
  names: { flexShrink: 1 },
}));
