import type { UserTimezone } from "@/model/types/users";
import { deviceOffsetEast } from "@/platform/device/device_offset";
import { deviceTimezone, zoneOffsetEast } from "@/platform/device/time_zone";

export const getDeviceTimezone = deviceTimezone;

/** Offsets are minutes east of UTC. */
export function getDeviceUtcOffset(atMs = Date.now()): number {
  return deviceOffsetEast(atMs);
}

const QUARTER_HOUR = 15 * 60_000;

const offsets = new Map<string, number>();

/**
 * A zone that the platform does not know counts as the device's. A post list asks anew for every post, and the
 * platform answers slowly; but clocks are only ever changed on a quarter of an hour.
 */
export function getUtcOffsetForTimeZone(zone: string, atMs = Date.now()): number {
  const key = `${zone} ${Math.floor(atMs / QUARTER_HOUR)}`;
  const offset = offsets.get(key) ?? zoneOffsetEast(zone, atMs) ?? deviceOffsetEast(atMs);
  offsets.set(key, offset);
  return offset;
}

/** Without a zone, the device's own. */
export function getUtcOffset(zone: string | undefined, atMs = Date.now()): number {
  return zone ? getUtcOffsetForTimeZone(zone, atMs) : getDeviceUtcOffset(atMs);
}

export function getUserCurrentTimezone(timezone: UserTimezone | null | undefined): string | undefined {
  if (!timezone) {
    return undefined;
  }
  const isAutomatic = String(timezone.useAutomaticTimezone) === "true";
  return isAutomatic ? timezone.automaticTimezone : timezone.manualTimezone;
}

export function getTimezoneRegion(zone: string): string {
  return zone.includes("/") ? zone.slice(zone.lastIndexOf("/") + 1).replaceAll("_", " ") : zone;
}
