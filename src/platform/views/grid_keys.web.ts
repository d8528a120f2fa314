import type { KeyboardEvent } from "react";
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
      const otherPage = next?.closest<HTMLElement>("[inert]");
      if (otherPage) {
        // Turns to it. The next key goes on from there, even if it comes before the page knows that it is in sight.
        next?.scrollIntoView({ block: "nearest", inline: "center" });
        otherPage.inert = false;
      }
      next?.focus();
    }
  },
});
