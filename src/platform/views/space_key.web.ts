import { readPressedKey } from "./pressed_key.web";

/** The toolkit's views of these roles. It presses only buttons by the space key, which would scroll the page here. */
const CHOICES = "div:is([role=checkbox], [role=radio], [role=tab], [role=menuitem])";

/** Lets the space key tick and choose, as it does in any page. */
export function pressBySpaceKey(): () => void {
  const press = (event: KeyboardEvent) => {
    const { target, repeat } = event;
    if (readPressedKey(event) === " " && target instanceof HTMLElement && target.matches(CHOICES)) {
      event.preventDefault();
      if (!repeat) {
        target.click();
      }
    }
  };
  window.addEventListener("keydown", press);
  return () => window.removeEventListener("keydown", press);
}
