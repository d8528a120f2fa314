/** "out of office" becomes "Out Of Office". */
export function toTitleCase(text: string): string {
  return text.replace(/\w\S*/g, (word) => word.charAt(0).toUpperCase() + word.slice(1).toLowerCase());
}

export function emptyFunction(): void {}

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

/** The entry whose two measures lie nearest those of the target. */
export function getNearestPoint<Measure extends string, Entry extends { [Name in Measure]?: number }>(
  target: Readonly<Record<Measure, number>>,
  entries: readonly Entry[],
  first: Measure,
  second: Measure,
): Entry | undefined {
  const distance = (entry: Entry) =>
    Math.hypot((entry[first] ?? 0) - target[first], (entry[second] ?? 0) - target[second]);
  return entries.reduce<Entry | undefined>(
    (nearest, entry) => (nearest && distance(nearest) <= distance(entry) ? nearest : entry),
    undefined,
  );
}
