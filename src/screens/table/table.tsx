import { ScrollView, StyleSheet, View } from "react-native";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { ThemedScreenContainer } from "@/components/screen_container/themed_screen_container";

/** The whole of a table, to be moved in both directions. */
export function Table({ renderRows, tableWidth }: ScreenProps["Table"]) {
  return (
    <ThemedScreenContainer>
      <ScrollView>
        <ScrollView horizontal contentContainerStyle={styles.content}>
          <View style={{ width: tableWidth }}>{renderRows()}</View>
        </ScrollView>
      </ScrollView>
    </ThemedScreenContainer>
  );
}

const styles = StyleSheet.create({ content: { padding: 12 } });
