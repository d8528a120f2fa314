import type { ReactNode } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { ThemedScreenContainer } from "@/components/screen_container/themed_screen_container";

interface TableProps {
  /** Draws the rows, unless told otherwise with the borders around them. */
  renderRows: (hasOuterBorders?: boolean) => ReactNode;
  tableWidth: number;
}

/** The whole of a table, to be moved in both directions. */
export function Table({ renderRows, tableWidth }: TableProps) {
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
