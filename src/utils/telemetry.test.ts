/*
 * Runs `Telemetry` against a connection that the tests control: `isAllowed` switches the
 * permission, and `sent` collects each list of metrics handed over. Both are shared by the tests
 * and set back before each one, with the clock at 1000.
 */
import { beforeEach, expect, test, vi } from "vitest";

import { connectTelemetry, type Metric, Telemetry } from "@/utils/telemetry";

let isAllowed = true;
const sent: (readonly Metric[])[] = [];

beforeEach(() => {
  vi.useFakeTimers({ now: 1000 });
  isAllowed = true;
  sent.length = 0;
  Telemetry.setAppStartTime(0);
  Telemetry.reset();
  connectTelemetry({ isAllowed: () => isAllowed, send: (metrics) => sent.push(metrics) });
  // Vitest runs a function returned from `beforeEach` after the test.
  return () => {
    vi.useRealTimers();
  };
});

test("waits are reported once they have ended, those since the launch with the start that is known by then", () => {
  Telemetry.startSinceLaunch(["start:splash_screen"]);
  Telemetry.start(["team:switch", "posts:loading"]);
  vi.setSystemTime(1500);
  Telemetry.end(["team:switch", "never started"]);
  // Set after the splash screen was noted at 1000 but before the save, so its wait is reported
  // from 200.
  Telemetry.setAppStartTime(200);
  Telemetry.save();
  // The save above had results and dropped this running wait, so the next save sends nothing.
  Telemetry.end(["posts:loading"]);
  Telemetry.save();
  expect(sent).toEqual([
    [
      { name: "team:switch", startTime: 1000, endTime: 1500 },
      { name: "start:splash_screen", startTime: 200, endTime: 1000 },
    ],
  ]);
});

test("nothing is measured where it may not be reported, and a save without results keeps what is running", () => {
  isAllowed = false;
  Telemetry.start(["team:switch"]);
  Telemetry.include([{ name: "start:overall", startTime: 1, endTime: 2 }]);
  isAllowed = true;
  // Its start was ignored while reporting was forbidden, so there is nothing to end.
  Telemetry.end(["team:switch"]);
  Telemetry.start(["channel:loading"]);
  Telemetry.save();
  expect(sent).toEqual([]);
  Telemetry.end(["channel:loading"]);
  Telemetry.save();
  expect(sent).toHaveLength(1);
});
