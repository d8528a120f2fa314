/*
 * Checks when reports leave the device and when they must not, with the real client and a fake
 * clock. `fetch` is replaced, and `sent` gets one list per request, with the type and name of each
 * event in the batch.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Analytics, configureAnalytics, LoadTimeCounters, recordTime } from "@/client/analytics";
import { createAnalyticsClient } from "@/client/analytics_client";

vi.mock("@/platform/build_config", () => ({
  BuildConfig: { SegmentApiKey: "key", AnalyticsUrl: "https://analytics.test", CustomRequestHeaders: {} },
}));

const allowed = { DiagnosticsEnabled: "true", DiagnosticId: "server" };
const sent = vi.fn();

beforeEach(() => {
  vi.useFakeTimers({ now: 5000 });
  sent.mockClear();
  vi.stubGlobal("fetch", async (_url: string, { body }: RequestInit) => {
    // An identify event has no name, which leaves "identify " with a space at its end.
    sent(
      JSON.parse(String(body)).batch.map(({ type, name = "" }: Record<string, string>) => `${type} ${name}`),
    );
    return new Response();
  });
  // `Analytics` outlives a test. Without diagnostics its client becomes null, so the next test
  // starts with an empty batch.
  configureAnalytics({});
  return () => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  };
});

test("a wait is reported in the name of the server, in one batch once it has been quiet", () => {
  configureAnalytics(allowed);
  // Finds the client already there and returns, so that only one identify event is expected below.
  configureAnalytics(allowed);
  LoadTimeCounters.channelSwitch = 4000;
  recordTime("Switch Channel", "channelSwitch", "ada");
  expect(LoadTimeCounters.channelSwitch).toBe(0);
  vi.advanceTimersByTime(9000);
  // One second short of the 10 that the client waits for quiet.
  expect(sent).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1000);
  expect(sent.mock.calls).toEqual([[["identify ", "screen Switch Channel"]]]);
});

test("a full batch goes out at once", () => {
  const client = createAnalyticsClient();
  for (let event = 0; event < 20; event += 1) {
    client.track({ userId: "server", context: {} });
  }
  expect(sent).toHaveBeenCalledOnce();
});

test.each([{}, { DiagnosticsEnabled: "true" }, { ...allowed, DiagnosticsEnabled: "false" }])(
  "a server with the configuration %j gets no reports, and the wait goes on",
  (config) => {
    // Creates a client first, so that the second call has one to take away.
    configureAnalytics(allowed);
    configureAnalytics(config);
    LoadTimeCounters.teamSwitch = 4000;
    recordTime("Switch Team", "teamSwitch", "ada");
    expect(Analytics.client).toBeNull();
    expect(LoadTimeCounters.teamSwitch).toBe(4000);
  },
);
