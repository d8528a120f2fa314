/*
 * Puts the keyboard away, then opens the emoji screen as a modal and hands it the callback for the
 * chosen emoji's name.
 */
import { Navigator } from "@/components/navigator/navigator";
import { dismissKeyboard } from "@/platform/views/keyboard";

/** Lets the user choose an emoji. */
export function showAddReaction(onEmojiPress: (emojiName: string) => void): void {
  dismissKeyboard();
  Navigator.showModal({
    screen: "AddReaction",
    title: { id: "mobile.post_info.add_reaction", defaultMessage: "Add Reaction" },
    passProps: { closeButton: { type: "material", name: "close" }, onEmojiPress },
  });
}
