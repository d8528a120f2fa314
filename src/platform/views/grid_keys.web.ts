import type { KeyboardEvent } from "react";
import type { GridKeys } from "./types/grid_keys";

/** For a view full of buttons: the arrows of a keyboard lead from one to the next. */
export const gridKeys = ({ columns, onEscape }: GridKeys) => ({
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    if (event.key === "Escape" && onEscape) {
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
    const step = steps.get(event.key);
    if (step !== undefined) {
      const buttons = [...event.currentTarget.querySelectorAll<HTMLElement>("button, [role=radio]")];
      const place = buttons.findIndex((button) => button.matches(":focus"));
      event.preventDefault();
      buttons[place + step]?.focus();
    }
  },
});
