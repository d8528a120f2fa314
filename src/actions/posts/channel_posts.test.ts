import { afterEach, expect, test, vi } from "vitest";
import { handleSelectChannel } from "@/actions/channels/channel_view";
import { buildChannel, buildChannelMember } from "@/state/seed_state";
import { createTestStore, stubServer } from "@/testing/test_store";

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test("however often a channel has been opened, a failing server is asked for its posts by one alone", async () => {
  vi.useFakeTimers();
  const busy = { status: 503, body: { message: "Too busy", status_code: 503 } };
  const ids = ["deck", "galley"];
  const requests = stubServer(
    Object.fromEntries(ids.map((id) => [`GET /channels/${id}/posts?page=0&per_page=60`, busy])),
  );
  const { dispatch } = createTestStore();
  dispatch({ type: "WEBSOCKET_SUCCESS", timestamp: 1000 });
  dispatch({ type: "RECEIVED_CHANNELS", teamId: "crew", data: ids.map((id) => buildChannel({ id })) });
  const data = ids.map((channel_id) => buildChannelMember({ channel_id }));
  dispatch({ type: "RECEIVED_MY_CHANNEL_MEMBERS", data });
  for (let visit = 0; visit < 11; visit += 1) {
    dispatch(handleSelectChannel(ids[visit % 2] ?? ""));
    await vi.advanceTimersByTimeAsync(5000);
  }
  await vi.advanceTimersByTimeAsync(120_000);
  requests.length = 0;
  await vi.advanceTimersByTimeAsync(600_000);
  const perMinute = requests.filter((url) => url.includes("/posts")).length / 10;
  expect(perMinute).toBeGreaterThan(0);
  expect(perMinute).toBeLessThanOrEqual(1);
});
