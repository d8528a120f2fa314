import { Preferences } from "@/model/constants/preferences";

const { INTERVAL_FIFTEEN_MINUTES, INTERVAL_HOUR, INTERVAL_IMMEDIATE, INTERVAL_NEVER } = Preferences;

/** The interval, in seconds, that a stored one comes to on a server that may not gather e-mails. */
export function getEmailInterval(isEnabled: boolean, hasBatching: boolean, stored: number): number {
  if (!isEnabled) {
    return INTERVAL_NEVER;
  }
  const possible = hasBatching
    ? [INTERVAL_IMMEDIATE, INTERVAL_NEVER, INTERVAL_FIFTEEN_MINUTES, INTERVAL_HOUR]
    : [INTERVAL_IMMEDIATE, INTERVAL_NEVER];
  if (possible.some((interval) => interval === stored)) {
    return stored;
  }
  return hasBatching ? INTERVAL_FIFTEEN_MINUTES : INTERVAL_IMMEDIATE;
}
