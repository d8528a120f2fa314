/*
 * Runs the version handler against a stubbed server, with a signed-in user, and checks the alerts,
 * the stored version and the configuration.
 */
import { beforeEach, expect, test } from "vitest";
import { alerts } from "@/components/alert_host/alert";
import { handleServerVersion } from "@/shell/server_upgrade";
import { seedState } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

beforeEach(() => {
  alerts.set([]);
});

// Versions below what the app needs raise the alert and are not stored; a bare "5" passes, and an
// empty version changes nothing, so no configuration is loaded either.
test.each([
  ["3.10.0.3.10.0.abc.false", true, ""],
  ["4.0.0-rc1", true, ""],
  ["5.18.0.5.18.0.abc.false", false, "5.18.0.5.18.0.abc.false"],
  ["5", false, "5"],
  ["", false, ""],
])("the server version '%s'", async (version, isTooOld, stored) => {
  stubServer({ "GET /config/client?format=old": { body: { SiteName: "Acme" } } });
  const { dispatch, getState } = createTestStore(seedState({ users: { currentUserId: "me" } }));
  await dispatch(handleServerVersion(version));
  expect(alerts.get().map(({ title }) => title)).toEqual(
    isTooOld ? [{ id: "mobile.server_upgrade.title" }] : [],
  );
  const { serverVersion, config } = getState().entities.general;
  expect(serverVersion).toBe(stored);
  expect(config.SiteName).toBe(stored ? "Acme" : undefined);
});
