/** A phone app has no page to leave by accident. */
export function askBeforeLeaving(_hasUnsavedWork: () => boolean): () => void {
  return () => {};
}
