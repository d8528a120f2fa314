import type { ShownText } from "@/i18n/message";
import { createLiveValue } from "@/utils/live_value";

interface OptionsSheet {
  options: readonly ShownText[];
  /** The row that does nothing; so do the back key and a tap beside the sheet. */
  cancelIndex: number;
  onSelect: (index: number) => void;
}

export const openSheet = createLiveValue<OptionsSheet | undefined>(undefined);

/** Rows that rise from the bottom of the window. Reports the chosen one, also when it is the cancel row. */
export function showOptionsSheet(
  { options, cancelIndex }: Omit<OptionsSheet, "onSelect">,
  onSelect: (index: number) => void,
): void {
  openSheet.set({ options, cancelIndex, onSelect });
}
