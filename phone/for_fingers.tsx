import type { ReactElement } from "react";
import { View } from "react-native";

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
  return page === undefined ? null : renderItem(page, initialIndex);
}
