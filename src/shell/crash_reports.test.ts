import { beforeEach, expect, test, vi } from "vitest";

import {
  type Breadcrumb,
  type CrashReport,
  CrashReports,
  captureException,
  captureJSException,
  LOGGER_SCRIPT,
} from "@/shell/crash_reports";
import { buildUser, seedState } from "@/state/seed_state";
import { createTestStore } from "@/testing/test_store";

vi.mock("@/platform/build_config", async (importOriginal) => {
  const { BuildConfig } = await importOriginal<typeof import("@/platform/build_config")>();
  return { BuildConfig: { ...BuildConfig, SentryEnabled: true } };
});

const reports: CrashReport[] = [];
const breadcrumbs: Breadcrumb[] = [];

beforeEach(() => {
  reports.length = 0;
  breadcrumbs.length = 0;
  CrashReports.client = {
    configure: () => {},
    addBreadcrumb: (breadcrumb) => breadcrumbs.push(breadcrumb),
    send: (report) => reports.push(report),
  };
});

test("a report says who and where by ids alone, and a server can forbid it", () => {
  const store = createTestStore(seedState({}));
  store.dispatch({ type: "RECEIVED_ME", data: buildUser({ id: "ada", email: "ada@acme.test" }) });
  captureException(new Error("Oops"), LOGGER_SCRIPT, store);
  expect(reports).toMatchObject([
    { logger: LOGGER_SCRIPT, user: { userID: "ada", email: "", username: "" } },
  ]);
  expect(JSON.stringify(reports)).not.toContain("acme");

  store.dispatch({ type: "CLIENT_CONFIG_RECEIVED", data: { EnableDiagnostics: "false" } });
  captureException(new Error("Oops"), LOGGER_SCRIPT, store);
  expect(reports).toHaveLength(1);
});

test.each([
  [
    { server_error_id: "api.x", message: "No", url: "https://chat.test/api/v4/users" },
    {
      category: "uncaught-app-error",
      message: "No",
      data: { server_error_id: "api.x", url: "/api/v4/users" },
    },
  ],
  [{ intl: { defaultMessage: "Later" } }, { category: "uncaught-non-error", message: "Later" }],
  [{}, { category: "uncaught-non-error", message: "no message provided", data: { isFatal: "true" } }],
])("the thrown value %j only leaves a trace", (thrown, expected) => {
  captureJSException(thrown, true, createTestStore());
  expect(breadcrumbs).toMatchObject([expected]);
  expect(reports).toEqual([]);
});
