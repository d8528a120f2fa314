/*
 * Puts the emoji picker into a modal. The close button and a chosen emoji both end in
 * dismissModal, but only the choice calls onEmojiPress, and does so before the modal goes.
 */
import { useEffect } from "react";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { EmojiPicker } from "@/screens/add_reaction/emoji_picker";
import { useTapGuard } from "@/utils/tap_guard";

/**
 * This id names the button and is also the key of its handler, so both must use the same one.
 */
const CLOSE = "close-edit-post";

/** Lets the user choose one emoji, and closes with the choice. */
export function AddReaction({ closeButton, onEmojiPress }: ScreenProps["AddReaction"]) {
  const { dismissModal, setButtons } = useScreen();
  useEffect(() => setButtons({ left: { id: CLOSE, icon: closeButton } }), [setButtons, closeButton]);
  useScreenEvents({ barButtons: { [CLOSE]: () => void dismissModal() } });
  const choose = useTapGuard((emojiName: string) => {
    onEmojiPress?.(emojiName);
    void dismissModal();
  });
  return <EmojiPicker onEmojiPress={choose} />;
}
