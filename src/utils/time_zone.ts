/*
 * Finds the zone of the device or a user and its offset from UTC, leaving zone data to the
 * platform module.
 */
import { deviceOffsetEast, deviceTimezone, zoneOffsetEast } from "@/platform/time_zone";
import type { UserTimezone } from "@/state/types/users";

export const getDeviceTimezone = deviceTimezone;

/** Offsets are minutes east of UTC. */
export function getDeviceUtcOffset(): number {
  return deviceOffsetEast(Date.now());
}

/** A zone that the platform does not know counts as the device's. */
export function getUtcOffsetForTimeZone(zone: string, atMs = Date.now()): number {
  return zoneOffsetEast(zone, atMs) ?? deviceOffsetEast(atMs);
}

export function getUserCurrentTimezone(timezone: UserTimezone | null | undefined): string | undefined {
  if (!timezone) {
    return undefined;
  }
  // Going through String lets both true and "true" mean automatic; anything else picks the manual
  // zone.
  const isAutomatic = String(timezone.useAutomaticTimezone) === "true";
  return isAutomatic ? timezone.automaticTimezone : timezone.manualTimezone;
}

export function getTimezoneRegion(zone: string): string {
  // "America/Argentina/Buenos_Aires" gives "Buenos Aires"; a zone without a slash, such as "UTC",
  // comes back whole.
  return zone.includes("/") ? zone.slice(zone.lastIndexOf("/") + 1).replaceAll("_", " ") : zone;
}
