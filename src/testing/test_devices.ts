import { AsyncLocalStorage, AsyncResource } from "node:async_hooks";
import { vi } from "vitest";

interface Surroundings {
  /** By how many milliseconds the device's clock is fast. */
  clockError: number;
  /** Nobody looks at the app. */
  isHidden: boolean;
}

const surroundings = new AsyncLocalStorage<Surroundings>();

/** For tests: does something, and all that follows from it, on a device of its own. */
export const onDevice = <Result>(device: Surroundings, work: () => Result): Result =>
  surroundings.run(device, work);

/** Lets `onDevice` reach into timers. To be called once those of the test are in place. */
export function setUpDevices(): void {
  vi.stubGlobal("document", {
    get visibilityState() {
      return surroundings.getStore()?.isHidden ? "hidden" : "visible";
    },
  });
  const { setTimeout } = globalThis;
  const { now } = Date;
  Date.now = () => now() + (surroundings.getStore()?.clockError ?? 0);
  globalThis.setTimeout = Object.assign(
    (callback: () => void, delay?: number) => setTimeout(AsyncResource.bind(callback), delay),
    setTimeout,
  );
}
