// Nothing needs this yet.

/**
 * Runs at once, then at most once per wait, the last call of a burst included. The function gets the arguments
 * given here, never those of the call.
 */
export function throttle<Args extends unknown[]>(
  run: (...args: Args) => unknown,
  wait: number,
  ...args: Args
): () => void {
  let lastRun = Number.NEGATIVE_INFINITY;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const runWhenDue = () => {
    clearTimeout(timer);
    const remainder = lastRun + wait - performance.now();
    // Timers may fire a little early; the last run of a burst must not be lost for that.
    if (remainder > 0) {
      timer = setTimeout(runWhenDue, remainder);
      return;
    }
    lastRun = performance.now();
    run(...args);
  };
  return runWhenDue;
}
