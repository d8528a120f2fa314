const guards = new Set<() => boolean>();

/** Whether something would be lost if this page were gone. */
export const hasWorkToLose = (): boolean => [...guards].some((hasUnsavedWork) => hasUnsavedWork());

/** The browser asks before the page is closed or reloaded while there is unsaved work, and the app before a logout. */
export function askBeforeLeaving(hasUnsavedWork: () => boolean): () => void {
  const ask = (event: BeforeUnloadEvent) => {
    if (hasUnsavedWork()) {
      event.preventDefault();
    }
  };
  guards.add(hasUnsavedWork);
  globalThis.window?.addEventListener("beforeunload", ask);
  return () => {
    guards.delete(hasUnsavedWork);
    globalThis.window?.removeEventListener("beforeunload", ask);
  };
}

const LAST_MOMENT_MS = 200;

let mayBeLeft = false;
globalThis.window?.addEventListener("beforeunload", () => {
  mayBeLeft = true;
});

/** A page that is closed or reloaded has its requests cut a moment before it ends. Resolves only if it goes on. */
export const whenPageStays = (): Promise<void> =>
  mayBeLeft ? new Promise((resolve) => setTimeout(resolve, LAST_MOMENT_MS)) : Promise.resolve();
