import type { ReactElement } from "react";
import { StyleSheet, View } from "react-native";
import { TAKES_TOUCHES } from "./view";

/** Stands in for what follows several fingers at once. */
export const GestureHandlerRootView = View;

export const scheduleOnRN = <Args extends unknown[]>(run: (...args: Args) => void, ...args: Args): void =>
  run(...args);

interface GalleryProps<Page> {
  data: readonly Page[];
  initialIndex: number;
  renderItem: (page: Page, index: number) => ReactElement;
}

/** Shows the page that it was opened with. */
export function Gallery<Page>({ data, initialIndex, renderItem }: GalleryProps<Page>) {
  const page = data[initialIndex];
  return page === undefined ? null : (
    <View style={styles.all}>
      {renderItem(page, initialIndex)}
      <View nativeID={TAKES_TOUCHES} style={styles.fingers} />
    </View>
  );
}

const styles = StyleSheet.create({
  all: { flex: 1 },
  fingers: { position: "absolute", width: "100%", height: "100%", zIndex: 2_147_483_647 },
});
