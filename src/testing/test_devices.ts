import { AsyncLocalStorage, AsyncResource } from "node:async_hooks";
import { vi } from "vitest";

interface Surroundings {
  /** By how many milliseconds the device's clock is fast. */
  clockError: number;
  /** Nobody looks at the app. */
  isHidden: boolean;
  /** By channel, the notifications that the system shows. */
  tray: Map<string, ShownNotification>;
}

interface ShownNotification {
  tag: string;
  data: { data: Record<string, string> };
  close: () => void;
}

const surroundings = new AsyncLocalStorage<Surroundings>();

/** For tests: does something, and all that follows from it, on a device of its own. */
export const onDevice = <Result>(device: Surroundings, work: () => Result): Result =>
  surroundings.run(device, work);

/** As the browser and the app's service worker do. */
const registration = {
  active: {
    postMessage({ data }: { data: { channel_id: string } }): void {
      const { tray } = surroundings.getStore() ?? {};
      const tag = data.channel_id;
      tray?.set(tag, { tag, data: { data }, close: () => void tray.delete(tag) });
    },
  },
  async getNotifications(wanted?: { tag: string }): Promise<ShownNotification[]> {
    const shown = [...(surroundings.getStore()?.tray.values() ?? [])];
    return shown.filter(({ tag }) => !wanted || tag === wanted.tag);
  },
};

/** Lets `onDevice` reach into timers. To be called once those of the test are in place. */
export function setUpDevices(): void {
  vi.stubGlobal("document", {
    get visibilityState() {
      return surroundings.getStore()?.isHidden ? "hidden" : "visible";
    },
  });
  vi.stubGlobal("navigator", {
    serviceWorker: { ready: Promise.resolve(registration), getRegistration: async () => registration },
  });
  const { setTimeout } = globalThis;
  const { now } = Date;
  Date.now = () => now() + (surroundings.getStore()?.clockError ?? 0);
  globalThis.setTimeout = Object.assign(
    (callback: () => void, delay?: number) => setTimeout(AsyncResource.bind(callback), delay),
    setTimeout,
  );
}
