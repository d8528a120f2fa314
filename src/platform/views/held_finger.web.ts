/** A finger that is held down can open something. Lifting it must not tap what has come beneath it. */
export function ignoreHeldFinger(): () => void {
  const held = new AbortController();
  const release = () => held.abort();
  const settings = { capture: true, signal: held.signal };
  document.addEventListener("touchstart", release, settings);
  document.addEventListener(
    "touchend",
    (event) => {
      event.preventDefault();
      release();
    },
    settings,
  );
  return release;
}
