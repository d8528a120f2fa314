import { Navigator } from "@/components/navigator/navigator";
import type { MessageFormatter } from "@/i18n/formatter";
import { dismissKeyboard } from "@/platform/views/keyboard";

/** Lets the user choose an emoji. */
export function showAddReaction(
  { formatMessage }: MessageFormatter,
  onEmojiPress: (emojiName: string) => void,
): void {
  dismissKeyboard();
  Navigator.showModal({
    screen: "AddReaction",
    title: formatMessage({ id: "mobile.post_info.add_reaction", defaultMessage: "Add Reaction" }),
    passProps: { closeButton: { type: "material", name: "close" }, onEmojiPress },
  });
}
