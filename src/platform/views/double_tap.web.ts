import { countInput, getInputs } from "./inputs";

/** How far apart the two taps may be; the browser also counts taps on neighbouring rows as one double tap. */
const SAME_PLACE = 20;

const controlAt = ({ target }: Event) =>
  target instanceof Element ? (target.closest("[tabindex], a, button, input, textarea") ?? target) : target;

/**
 * Many people tap twice where once is enough. The second tap counts only for what the first one met, not for what that
 * has brought under the finger.
 */
export function guardDoubleTaps(): () => void {
  let first: { clientX: number; clientY: number; control: EventTarget | null } | undefined;
  let lastTap = 0;
  const look = (event: MouseEvent) => {
    const { detail, clientX, clientY } = event;
    const control = controlAt(event);
    // Browsers also take a finger for the first tap that has rested on something, such as to open a menu.
    const isNextInput = getInputs() <= lastTap + 1;
    lastTap = getInputs();
    const isSecond =
      first &&
      isNextInput &&
      detail > 1 &&
      Math.hypot(clientX - first.clientX, clientY - first.clientY) < SAME_PLACE;
    if (!isSecond) {
      first = { clientX, clientY, control };
    } else if (control !== first?.control) {
      event.stopImmediatePropagation();
      event.preventDefault();
    }
  };
  const listening = new AbortController();
  const settings = { capture: true, signal: listening.signal };
  window.addEventListener("click", look, settings);
  for (const input of ["pointerdown", "keydown", "input"]) {
    window.addEventListener(input, countInput, settings);
  }
  return () => listening.abort();
}

export const touchProps = {};
