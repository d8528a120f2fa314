/**
 * Runs once for a burst of calls: after it, with the arguments of its last call, or with `immediate` at its
 * first call. `afterwards` runs after each run.
 */
export function debounce<Args extends unknown[]>(
  run: (...args: Args) => void,
  waitMs: number,
  immediate = false,
  afterwards?: () => void,
): (...args: Args) => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  return (...args) => {
    const runNow = () => {
      run(...args);
      afterwards?.();
    };
    const isFirst = timer === undefined;
    clearTimeout(timer);
    timer = setTimeout(() => {
      timer = undefined;
      if (!immediate) {
        runNow();
      }
    }, waitMs);
    if (immediate && isFirst) {
      runNow();
    }
  };
}
