import type { ShownText } from "@/i18n/message";
import { createLiveValue } from "@/utils/live_value";

const SHORT_MS = 2500;

export const openToast = createLiveValue<ShownText | undefined>(undefined);

let hide: ReturnType<typeof setTimeout> | undefined;

/** Says something in passing; a later toast takes the place of an earlier one. */
export function showToast(text: ShownText): void {
  clearTimeout(hide);
  openToast.set(text);
  hide = setTimeout(() => openToast.set(undefined), SHORT_MS);
}
