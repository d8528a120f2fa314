/*
 * Checks how handleManagedConfig combines the build's settings, the device owner's values and the
 * sign-in state. Each case feeds values through a mocked getConfig, runs the operation on a fresh
 * store, and then reads both the store and the shared ManagedConfig object.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { ManagedConfigValues } from "@/platform/device/types/managed_configuration";
import { handleManagedConfig, ManagedConfig } from "@/shell/managed_config";
import { seedState } from "@/state/seed_state";
import { createTestStore } from "@/testing/test_store";

const BUILD_SERVER = "http://localhost:8065";

/**
 * vi.mock is moved above the imports, so the mock it refers to has to be created through
 * vi.hoisted.
 */
const { getConfig } = vi.hoisted(() => ({ getConfig: vi.fn<() => Promise<ManagedConfigValues>>() }));
vi.mock("@/platform/device/managed_configuration", () => ({ getConfig, getCachedConfig: () => ({}) }));

/**
 * ManagedConfig is one object for the whole module. This copy, taken before any test runs, undoes
 * what the previous test wrote.
 */
const untouched = { ...ManagedConfig };
beforeEach(() => {
  Object.assign(ManagedConfig, untouched);
});

const managed = { serverUrl: "https://chat.acme.test", username: "ada", allowOtherServers: "false" };

test.each<
  [string, ManagedConfigValues, boolean, { serverUrl: string; loginId: string; isConfigKept: boolean }]
>([
  ["the build names the server", {}, false, { serverUrl: BUILD_SERVER, loginId: "", isConfigKept: false }],
  [
    "the owner's server and name are for the next sign-in",
    managed,
    false,
    { serverUrl: managed.serverUrl, loginId: "ada", isConfigKept: false },
  ],
  [
    "a user who is signed in keeps the server's configuration",
    managed,
    true,
    { serverUrl: BUILD_SERVER, loginId: "", isConfigKept: true },
  ],
])("%s", async (_what, values, isSignedIn, expected) => {
  getConfig.mockResolvedValue(values);
  const { dispatch, getState } = createTestStore(seedState({}));
  dispatch({ type: "CLIENT_CONFIG_RECEIVED", data: { SiteName: "Old" } });
  // Differs from both expected addresses, so preselectServer can't return early on an equal one.
  dispatch({ type: "SERVER_URL_CHANGED", serverUrl: "https://old.test" });
  await dispatch(handleManagedConfig(isSignedIn));
  const { views, entities } = getState();
  expect({
    serverUrl: views.selectServer.serverUrl,
    loginId: views.login.loginId,
    isConfigKept: entities.general.config.SiteName === "Old",
  }).toEqual(expected);
  // Holds even for the row without any managed values, where the build's automatic server choice
  // sets it.
  expect(ManagedConfig.allowOtherServers).toBe(false);
});

test("a device that is given back is its user's own", async () => {
  const { dispatch } = createTestStore(seedState({}));
  getConfig.mockResolvedValue({ inAppPinCode: "true" });
  await dispatch(handleManagedConfig(true));
  expect(ManagedConfig).toMatchObject({ enabled: true, inAppPinCode: true });
  // An empty object has no keys, so enabled turns false, and the missing passcode value no longer
  // equals "true".
  getConfig.mockResolvedValue({});
  await dispatch(handleManagedConfig(true));
  expect(ManagedConfig).toMatchObject({ enabled: false, inAppPinCode: false });
});
