import { ScrollView, StyleSheet, View } from "react-native";
import type { ScreenProps } from "@/components/navigator/screen_props";

/** The whole of a table, to be moved in both directions. */
export function Table({ renderRows, tableWidth }: ScreenProps["Table"]) {
  return (
    <ScrollView>
      <ScrollView horizontal contentContainerStyle={styles.content}>
        <View style={{ width: tableWidth }}>{renderRows()}</View>
      </ScrollView>
    </ScrollView>
  );
}

const styles = StyleSheet.create({ content: { padding: 12 } });
