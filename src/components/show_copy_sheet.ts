import { showOptionsSheet } from "@/components/options_sheet/options_sheet";
import { showToast } from "@/components/toast/toast";
import type { MessageDescriptor } from "@/i18n/message";
import { copyText } from "@/platform/device/clipboard";
import { getCachedConfig } from "@/platform/device/managed_configuration";

/** Whether the device's owner lets texts be taken out of the app. */
export const mayCopy = (): boolean => getCachedConfig().copyAndPasteProtection !== "true";

/** Says so when it doesn't work: browsers can forbid it. */
export function copy(text: string): void {
  copyText(text).catch(() =>
    showToast({ id: "mobile.copy.failed", defaultMessage: "The text couldn't be copied." }),
  );
}

/** Offers to copy the text, unless copying is forbidden. */
export function showCopySheet(action: MessageDescriptor, text: string): void {
  if (!mayCopy()) {
    return;
  }
  const options = [action, { id: "mobile.post.cancel", defaultMessage: "Cancel" }];
  showOptionsSheet({ options, cancelIndex: 1 }, (index) => {
    if (index === 0) {
      copy(text);
    }
  });
}
