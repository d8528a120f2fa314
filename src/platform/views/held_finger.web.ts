/** A finger that is held down can open something. Lifting it must not tap what has come beneath it. */
export function ignoreHeldFinger(): () => void {
  const held = new AbortController();
  const release = () => held.abort();
  const settings = { capture: true, signal: held.signal };
  document.addEventListener("pointerdown", release, settings);
  document.addEventListener(
    "touchend",
    (event) => {
      event.preventDefault();
      release();
    },
    settings,
  );
  document.addEventListener(
    "click",
    (event) => {
      // When what the finger had touched is gone, this is all that the page hears. A key has no such detail.
      if (event.detail > 0) {
        event.stopPropagation();
        release();
      }
    },
    settings,
  );
  return release;
}
