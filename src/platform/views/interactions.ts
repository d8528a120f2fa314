let running = 0;
const waiting: (() => void)[] = [];

/** Says that something moves on the screen for so long; what can wait until then does not disturb it. */
export function runInteraction(milliseconds: number): Promise<void> {
  running += 1;
  return new Promise((resolve) => {
    setTimeout(() => {
      running -= 1;
      resolve();
      while (running === 0 && waiting.length > 0) {
        waiting.shift()?.();
      }
    }, milliseconds);
  });
}

/** Calls back once nothing moves any more: never at once, and soon when all is still. */
export function afterInteractions(callback: () => void): void {
  waiting.push(callback);
  void runInteraction(0);
}
