/**
 * Keeps a clock that is the real one plus an offset, and timers that follow it. A timer's due time
 * is in the clock's terms; wind turns it into a real timeout, ring runs it and stop forgets it.
 * One set holds the timers of all processes, so that pass can wind them anew, and a second set for
 * each process lets its end stop just its own.
 */
interface Timer {
  run: () => void;
  due: number;
  every?: number;
  alarm?: NodeJS.Timeout;
}

type Callback<Args extends unknown[]> = (...args: Args) => void;

/** The phone's clock, which a test can put forward. */
export function createClock() {
  let ahead = 0;
  const timers = new Set<Timer>();
  const now = () => Date.now() + ahead;

  function wind(timer: Timer): void {
    clearTimeout(timer.alarm);
    // After pass the difference can be negative: due in 5000 and put ahead by 60000 gives -55000.
    // Node then fires as soon as it can, but not within pass itself.
    timer.alarm = setTimeout(() => ring(timer), timer.due - now());
  }

  function ring(timer: Timer): void {
    if (timer.every === undefined) {
      timers.delete(timer);
    } else {
      // Counts from now and not from the missed time, so an interval of 1000 rings once after a
      // jump of 60000, not sixty times. It is wound before run, so that a callback can still clear
      // its own interval.
      timer.due = now() + timer.every;
      wind(timer);
    }
    timer.run();
  }

  function stop(timer?: Timer): void {
    clearTimeout(timer?.alarm);
    timers.delete(timer as Timer);
  }

  return {
    now,
    /** What is due until then happens at once. */
    pass(milliseconds: number): void {
      ahead += milliseconds;
      timers.forEach(wind);
    },
    /** The timers of one process, which end with it. */
    createTimers() {
      let isOver = false;
      const own = new Set<Timer>();
      const start = (run: () => void, delay = 0, every?: number): Timer => {
        const timer: Timer = { run, due: now() + delay, every };
        // After the end a caller still gets a timer to hold, but it never rings.
        if (!isOver) {
          own.add(timer);
          timers.add(timer);
          wind(timer);
        }
        return timer;
      };
      return {
        setTimeout: <Args extends unknown[]>(run: Callback<Args>, delay?: number, ...args: Args) =>
          start(() => run(...args), delay),
        setInterval: <Args extends unknown[]>(run: Callback<Args>, delay = 0, ...args: Args) =>
          start(() => run(...args), delay, delay),
        requestAnimationFrame: (run: (time: number) => void) => start(() => run(now())),
        clearTimeout: stop,
        clearInterval: stop,
        cancelAnimationFrame: stop,
        end(): void {
          isOver = true;
          own.forEach(stop);
        },
      };
    },
  };
}

export type Timers = Pick<ReturnType<ReturnType<typeof createClock>["createTimers"]>, "setTimeout">;
