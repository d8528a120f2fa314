import { ScrollView, StyleSheet, Text, View } from "react-native";
import { getCodeFont } from "@/components/markdown/markdown_styles";
import { ThemedScreenContainer } from "@/components/screen_container/themed_screen_container";
import { mayCopy } from "@/components/show_copy_sheet";
import { changeOpacity, fadeText, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";

interface CodeLinesProps {
  content: string;
  /** Lines up the last digits of the numbers. */
  alignsNumbers?: boolean;
}

/** A screen full of text in the code font, with its lines numbered. */
export function CodeLines({ content, alignsNumbers = false }: CodeLinesProps) {
  const styles = getStyles(useTheme());
  const lineCount = content.split("\n").length;
  const numbers = Array.from({ length: lineCount }, (_, place) => place + 1).join("\n");
  return (
    <ThemedScreenContainer>
      <ScrollView contentContainerStyle={styles.page}>
        <View style={[styles.numbers, lineCount >= 10 && styles.manyNumbers]}>
          <Text style={[styles.number, alignsNumbers && styles.aligned]} aria-hidden>
            {numbers}
          </Text>
        </View>
        <ScrollView horizontal style={styles.scroll} contentContainerStyle={styles.code}>
          <Text style={styles.text} selectable={mayCopy()}>
            {content}
          </Text>
        </ScrollView>
      </ScrollView>
    </ThemedScreenContainer>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => {
  const line = { fontSize: 12, lineHeight: 18 };
  return {
    page: { flexDirection: "row", minHeight: "100%" },
    numbers: {
      alignItems: "center",
      paddingHorizontal: 6,
      paddingVertical: 4,
      borderRightWidth: StyleSheet.hairlineWidth,
      borderRightColor: changeOpacity(centerChannelColor, 0.15),
      backgroundColor: changeOpacity(centerChannelColor, 0.05),
    },
    manyNumbers: { alignItems: "flex-end" },
    // Whoever selects the code with the mouse doesn't want the numbers.
    number: { ...line, color: changeOpacity(centerChannelColor, 0.5), userSelect: "none" },
    aligned: { textAlign: "right" },
    scroll: { flex: 1 },
    code: { paddingHorizontal: 6, paddingVertical: 4 },
    text: { ...line, fontFamily: getCodeFont(), color: fadeText(centerChannelColor) },
  };
});
