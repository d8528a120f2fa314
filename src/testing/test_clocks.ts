import { AsyncLocalStorage, AsyncResource } from "node:async_hooks";

const errors = new AsyncLocalStorage<number>();

/** For tests: does something, and all that follows from it, by a clock that is so many milliseconds fast. */
export const byClock = <Result>(error: number, work: () => Result): Result => errors.run(error, work);

/** Lets `byClock` reach into timers. To be called once those of the test are in place. */
export function setUpClocks(): void {
  const { setTimeout } = globalThis;
  const { now } = Date;
  Date.now = () => now() + (errors.getStore() ?? 0);
  globalThis.setTimeout = Object.assign(
    (callback: () => void, delay?: number) => setTimeout(AsyncResource.bind(callback), delay),
    setTimeout,
  );
}
