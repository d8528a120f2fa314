const MINUTE = 60_000;

const clocks = new Map<string, Intl.DateTimeFormat>();

function clockOf(zone: string): Intl.DateTimeFormat {
  let clock = clocks.get(zone);
  if (!clock) {
    clock = new Intl.DateTimeFormat("en-US", {
      timeZone: zone,
      hourCycle: "h23",
      year: "numeric",
      month: "numeric",
      day: "numeric",
      hour: "numeric",
      minute: "numeric",
    });
    clocks.set(zone, clock);
  }
  return clock;
}

const LOOK_AGAIN_MS = 1000;
let looked = { at: Number.NEGATIVE_INFINITY, zone: "" };

/** Where the device is now: people travel with the app open. Each post asks, and the platform answers slowly. */
export function deviceTimezone(): string {
  const now = Date.now();
  if (Math.abs(now - looked.at) >= LOOK_AGAIN_MS) {
    looked = { at: now, zone: Intl.DateTimeFormat().resolvedOptions().timeZone || "UTC" };
  }
  return looked.zone;
}

/** Minutes that the clocks of a zone are ahead of UTC at that instant; nothing for an unknown zone. */
export function zoneOffsetEast(zone: string, atMs: number): number | undefined {
  let clock: Intl.DateTimeFormat;
  try {
    clock = clockOf(zone);
  } catch {
    return undefined;
  }
  const shown = new Map(clock.formatToParts(atMs).map(({ type, value }) => [type, Number(value)]));
  const part = (type: Intl.DateTimeFormatPartTypes) => shown.get(type) ?? 0;
  const wallClock = Date.UTC(part("year"), part("month") - 1, part("day"), part("hour"), part("minute"));
  return wallClock / MINUTE - Math.floor(atMs / MINUTE);
}
