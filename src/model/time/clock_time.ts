/*
 * Writes an instant as a zone's wall-clock time.
 */
import { getUtcOffsetForTimeZone } from "@/model/time/time_zone";

export const twoDigits = (number: number): string => String(number).padStart(2, "0");

/** The time on a clock in the zone, as "13:05" or "01:05 PM". */
export function formatClockTime(atMs: number, timeZone: string, hour12: boolean): string {
  // The shifted date is no longer the true instant; only its UTC getters give the zone's time, as
  // local ones would add the device's offset.
  const local = new Date(atMs + getUtcOffsetForTimeZone(timeZone, atMs) * 60_000);
  const hours = local.getUTCHours();
  const minutes = twoDigits(local.getUTCMinutes());
  // Midnight and noon leave 0 after % 12, which || turns into 12; 13 becomes 01 PM.
  return hour12
    ? `${twoDigits(hours % 12 || 12)}:${minutes} ${hours < 12 ? "AM" : "PM"}`
    : `${twoDigits(hours)}:${minutes}`;
}
