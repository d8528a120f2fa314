/*
 * Tests the device gate with the platform's security module mocked, reading the alerts from their
 * live list and pressing their buttons by text. The gate keeps its state in module variables that
 * outlast a test, so beforeEach passes it once to settle any proof still due.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { alerts, closeAlert } from "@/components/alert_host/alert";
import { checkIfDeviceIsTrusted, handleAuthentication, isAppLocked } from "@/shell/device_gate";
import { ManagedConfig } from "@/shell/managed_config";
import { createTestStore } from "@/testing/test_store";

/**
 * Hoisted, because vi.mock moves above the imports and its factory needs this object by then.
 */
const device = vi.hoisted(() => ({
  isDeviceSecure: vi.fn(),
  authenticate: vi.fn(),
  isTrustedDevice: vi.fn(),
  quitApp: vi.fn(),
  goToSecuritySettings: vi.fn(),
  blurAppScreen: vi.fn(),
}));
vi.mock("@/platform/device/device_security", () => device);

const { dispatch } = createTestStore();

const press = (text: string) => {
  const [alert] = alerts.get();
  if (alert) {
    closeAlert(alert.id);
  }
  alert?.buttons.find((button) => button.text === text)?.onPress?.();
};
const shown = () => alerts.get().map(({ title }) => title);

beforeEach(async () => {
  ManagedConfig.vendor = "Acme";
  alerts.set([]);
  vi.resetAllMocks();
  device.isDeviceSecure.mockResolvedValue(true);
  await dispatch(handleAuthentication());
  // Forgets the calls of that first pass but keeps isDeviceSecure answering true.
  vi.clearAllMocks();
});

test.each<[string, () => void]>([
  ["somebody else", () => device.authenticate.mockRejectedValue(new Error("Refused"))],
  ["a device that can't check", () => device.isDeviceSecure.mockRejectedValue(new Error("Broken"))],
])("the gate stays shut for %s, however soon they come back", async (_who, arrange) => {
  arrange();
  expect(await dispatch(handleAuthentication())).toBe(false);
  expect(device.quitApp).toHaveBeenCalledOnce();
  expect(isAppLocked.get()).toBe(true);

  device.isDeviceSecure.mockResolvedValue(true);
  device.authenticate.mockResolvedValue(undefined);
  // In the first case the refused attempt has already called it once, which would make the count
  // below two.
  device.authenticate.mockClear();
  // Asks for no prompt, yet one comes: the failed attempt left isProofDue true, and false can't
  // undo it through ||=.
  expect(await dispatch(handleAuthentication(false))).toBe(true);
  expect(device.authenticate).toHaveBeenCalledOnce();
  expect(isAppLocked.get()).toBe(false);
});

test("after a short absence nobody is asked, and a prompt that is open is not followed by another", async () => {
  await dispatch(handleAuthentication(false));
  expect(device.authenticate).not.toHaveBeenCalled();

  // The second call finds the first still running and gets the same promise.
  await Promise.all([dispatch(handleAuthentication()), dispatch(handleAuthentication())]);
  expect(device.authenticate).toHaveBeenCalledOnce();
  expect(device.authenticate).toHaveBeenCalledWith(expect.objectContaining({ reason: "Secured by Acme" }));
});

test("a device without a screen lock is let in once it has one", async () => {
  device.isDeviceSecure.mockResolvedValue(false);
  const passed = dispatch(handleAuthentication());
  await vi.waitFor(() => expect(shown()).toEqual(["Blocked by Acme"]));
  press("Go to settings");
  // The press took the first alert down, so this is a second one: the gate looked again and still
  // found no screen lock.
  await vi.waitFor(() => expect(shown()).toEqual(["Blocked by Acme"]));
  expect(device.goToSecuritySettings).toHaveBeenCalledOnce();

  device.isDeviceSecure.mockResolvedValue(true);
  // Coming back closes the open alert and makes the waiting gate look again, which also settles
  // the promise from the first call.
  void dispatch(handleAuthentication());
  expect(await passed).toBe(true);
  expect(shown()).toEqual([]);
});

test("a device that can't be trusted, or can't tell, is refused for good", async () => {
  for (const answer of [Promise.resolve(false), Promise.reject(new Error("Broken"))]) {
    alerts.set([]);
    device.isTrustedDevice.mockReturnValue(answer);
    await dispatch(checkIfDeviceIsTrusted());
    press("Exit");
    expect(device.quitApp).toHaveBeenCalled();
    // Leaving puts the same alert up again, in case the app is still there after quitApp.
    expect(shown()).toEqual(["Blocked by Acme"]);
  }
});
