/** Runs the task once drawing and gestures leave time for it, at the latest after half a second. */
export function runWhenIdle(task: () => void): () => void {
  if (typeof requestIdleCallback === "undefined") {
    const timer = setTimeout(task, 50);
    return () => clearTimeout(timer);
  }
  const request = requestIdleCallback(task, { timeout: 500 });
  return () => cancelIdleCallback(request);
}
