/** The browser asks before the page is closed or reloaded while there is unsaved work. */
export function askBeforeLeaving(hasUnsavedWork: () => boolean): () => void {
  const ask = (event: BeforeUnloadEvent) => {
    if (hasUnsavedWork()) {
      event.preventDefault();
    }
  };
  globalThis.window?.addEventListener("beforeunload", ask);
  return () => globalThis.window?.removeEventListener("beforeunload", ask);
}
