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

export function deviceTimezone(): string {
  return Intl.DateTimeFormat().resolvedOptions().timeZone || "UTC";
}

/** Minutes that the device's clock is ahead of UTC at that instant. */
export function deviceOffsetEast(atMs: number): number {
  return -new Date(atMs).getTimezoneOffset();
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
