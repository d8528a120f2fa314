import type { KeyboardEvent } from "react";
import { focusOnceReachable } from "./keyboard.web";
import { readPressedKey } from "./pressed_key.web";
import type { GridKeys } from "./types/grid_keys";

/** For a view full of buttons: the arrows of a keyboard lead from one to the next. */
export const gridKeys = ({ columns, onEscape }: GridKeys) => ({
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const key = readPressedKey(event.nativeEvent);
    if (key === "Escape" && onEscape) {
      event.preventDefault();
      onEscape();
      return;
    }
    const steps = new Map([
      ["ArrowLeft", -1],
      ["ArrowRight", 1],
      ["ArrowUp", -columns],
      ["ArrowDown", columns],
    ]);
    const step = steps.get(key);
    if (step !== undefined) {
      const buttons = [...event.currentTarget.querySelectorAll<HTMLElement>("button, [role=radio]")];
      const place = buttons.findIndex((button) => button.matches(":focus"));
      const next = buttons[place + step];
      event.preventDefault();
      if (next?.closest("[inert]")) {
        // It lies on another page, which has to be turned first.
        next.scrollIntoView({ block: "nearest", inline: "center" });
      }
      focusOnceReachable(next);
    }
  },
});
