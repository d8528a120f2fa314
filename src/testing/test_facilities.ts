import { createMemoryStore } from "@/platform/storage/memory_key_value_store";
import type { StoreFacilities } from "@/shell/create_store";

/** For tests: a device whose storage outlives the store, and whose network and pages the test controls. */
export function createTestDevice() {
  const failures: unknown[] = [];
  const messages: string[] = [];
  let changeNetwork = (_isOnline: boolean) => {};
  let hide = () => {};
  let receive = (_message: string) => {};
  let isOnline = true;

  const facilities: StoreFacilities = {
    keyValueStore: createMemoryStore(),
    crashReporter: {
      addBreadcrumb: () => {},
      captureMessage: () => {},
      captureException: (error) => failures.push(error),
    },
    detectNetwork: (onChange) => {
      changeNetwork = onChange;
      onChange(isOnline);
    },
    onHidden: (callback) => {
      hide = callback;
    },
    askBeforeLeaving: () => {},
    becomeOnlyWriter: async () => {},
    tellOtherPages: (message) => messages.push(message),
    addPageMessageListener: (listener) => {
      receive = listener;
    },
  };
  return {
    facilities,
    failures,
    messages,
    setOnline(next: boolean) {
      isOnline = next;
      changeNetwork(next);
    },
    hide: () => hide(),
    receive: (message: string) => receive(message),
  };
}
