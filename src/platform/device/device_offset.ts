import { deviceTimezone, zoneOffsetEast } from "./time_zone";

const zoneAtStart = deviceTimezone();

/**
 * Minutes that the device's clock is ahead of UTC at that instant. As long as the app runs, the dates of the phone's
 * engine stay in the zone where it was started.
 */
export function deviceOffsetEast(atMs: number): number {
  const zone = deviceTimezone();
  const offset = zone === zoneAtStart ? undefined : zoneOffsetEast(zone, atMs);
  return offset ?? -new Date(atMs).getTimezoneOffset();
}
