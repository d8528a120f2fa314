import { dismissKeyboard } from "./keyboard";

/** How a list gets along with an open keyboard: its rows take taps, and dragging it may close the keyboard. */
export const listKeyboardProps = (dragCloses = true) => (dragCloses ? { onTouchMove: dismissKeyboard } : {});
