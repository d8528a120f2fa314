const guards = new Set<() => boolean>();

/** Whether something would be lost if the app were gone. */
export const hasWorkToLose = (): boolean => [...guards].some((hasUnsavedWork) => hasUnsavedWork());

/** A phone app has no page to leave by accident, but the app asks before a logout. */
export function askBeforeLeaving(hasUnsavedWork: () => boolean): () => void {
  guards.add(hasUnsavedWork);
  return () => {
    guards.delete(hasUnsavedWork);
  };
}

/** The system ends an app without telling it first that its requests have failed. */
export const whenPageStays = (): Promise<void> => Promise.resolve();
