/*
 * Replaces gestures, animation and a gallery with plain React parts. Shared values are refs,
 * animated styles are worked out while rendering, and the gallery keeps its index in state, which
 * a parent changes through the ref.
 */
import { type ReactElement, type Ref, useEffect, useImperativeHandle, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { TAKES_TOUCHES } from "./view";

/** Stands in for what follows several fingers at once. */
export const GestureHandlerRootView = View;

/**
 * Runs at once, in the caller's own turn.
 */
export const scheduleOnRN = <Args extends unknown[]>(run: (...args: Args) => void, ...args: Args): void =>
  run(...args);

export default { View };

export function useSharedValue<Value>(first: Value) {
  const value = useRef(first);
  // Setting a value causes no render, so a style that depends on it changes at the next render
  // that something else brings about.
  return {
    get: () => value.current,
    set(next: Value) {
      value.current = next;
    },
  };
}

export const useAnimatedStyle = (style: () => object) => style();

interface GalleryProps<Page> {
  ref: Ref<{ setIndex: (index: number) => void }>;
  data: readonly Page[];
  initialIndex: number;
  renderItem: (page: Page, index: number) => ReactElement;
  onIndexChange: (index: number) => void;
}

/** Shows one page at a time. */
export function Gallery<Page>({ ref, data, initialIndex, renderItem, onIndexChange }: GalleryProps<Page>) {
  const [index, setIndex] = useState(initialIndex);
  useImperativeHandle(ref, () => ({ setIndex }));
  // Also runs after the first render, and so reports initialIndex. A new onIndexChange alone does
  // not trigger it.
  useEffect(() => onIndexChange(index), [index]);
  const page = data[index];
  // An index outside of data, as with an empty list, shows nothing.
  return page === undefined ? null : (
    <View style={styles.all}>
      {renderItem(page, index)}
      <View nativeID={TAKES_TOUCHES} style={styles.fingers} />
    </View>
  );
}

const styles = StyleSheet.create({
  all: { flex: 1 },
  fingers: { position: "absolute", width: "100%", height: "100%", zIndex: 2_147_483_647 },
});
