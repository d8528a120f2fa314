import type { StoreFacilities } from "@/shell/create_store";
import { createTestStorage } from "@/testing/test_storage";

/**
 * For tests: a device whose storage outlives the store, and whose network and pages the test controls. Given the
 * storage of another one, it is a second page of the app on the same device.
 */
export function createTestDevice(storage = createTestStorage()) {
  const failures: unknown[] = [];
  let changeNetwork = (_isOnline: boolean) => {};
  let setInFront = (_isInFront: boolean) => {};
  let receive = (_message: string) => {};
  let isOnline = true;
  const { savedChanges, notes, takeTurn, whenNobodyIsAt, close } = storage.openPage();

  const facilities: StoreFacilities = {
    savedChanges,
    notes,
    tabNotes: new Map<string, string>(),
    crashReporter: {
      addBreadcrumb: () => {},
      captureMessage: () => {},
      captureException: (error) => failures.push(error),
    },
    detectNetwork: (onChange) => {
      changeNetwork = onChange;
      onChange(isOnline);
    },
    followAppState: (onChange) => {
      setInFront = onChange;
      onChange(true);
    },
    askBeforeLeaving: () => {},
    tellOtherPages: () => {},
    addPageMessageListener: (listener) => {
      receive = listener;
    },
    takeTurn,
    whenNobodyIsAt,
    warnOfLoss: () => {},
  };
  return {
    storage,
    facilities,
    failures,
    setOnline(next: boolean) {
      isOnline = next;
      changeNetwork(next);
    },
    close,
    show: () => setInFront(true),
    hide: () => setInFront(false),
    receive: (message: string) => receive(message),
  };
}
