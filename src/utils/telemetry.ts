export interface Metric {
  name: string;
  /** Milliseconds since the epoch, as all times here. */
  startTime: number;
  endTime: number;
}

interface TelemetryOutlet {
  isAllowed(): boolean;
  send(metrics: readonly Metric[]): void;
}

let outlet: TelemetryOutlet = { isAllowed: () => false, send: () => {} };

/** Until the app's shell names an outlet, nothing is measured. */
export function connectTelemetry(next: TelemetryOutlet): void {
  outlet = next;
}

let appStartTime = 0;
let finished: Metric[] = [];
const running = new Map<string, number>();
/** They began with the app, whose start time may be known only later. */
let sinceLaunch: Pick<Metric, "name" | "endTime">[] = [];

/** Measures by name how long the user waits. Does nothing where such times may not be reported. */
export const Telemetry = {
  setAppStartTime(time: number): void {
    appStartTime = time;
  },

  start(names: readonly string[], startTime = 0): void {
    if (!outlet.isAllowed()) {
      return;
    }
    for (const name of names) {
      running.set(name, startTime || Date.now());
    }
  },

  end(names: readonly string[]): void {
    if (!outlet.isAllowed()) {
      return;
    }
    const endTime = Date.now();
    for (const name of names) {
      const startTime = running.get(name);
      if (startTime) {
        finished.push({ name, startTime, endTime });
      }
      running.delete(name);
    }
  },

  include(metrics: readonly Metric[]): void {
    if (outlet.isAllowed()) {
      finished.push(...metrics);
    }
  },

  startSinceLaunch(names: readonly string[]): void {
    if (!outlet.isAllowed()) {
      return;
    }
    const endTime = Date.now();
    sinceLaunch.push(...names.map((name) => ({ name, endTime })));
  },

  remove(names: readonly string[]): void {
    for (const name of names) {
      running.delete(name);
    }
  },

  save(): void {
    if (!outlet.isAllowed()) {
      return;
    }
    const metrics = [...finished, ...sinceLaunch.map((metric) => ({ ...metric, startTime: appStartTime }))];
    if (metrics.length === 0) {
      return;
    }
    outlet.send(metrics);
    Telemetry.reset();
  },

  /** Also drops what is finished but not yet sent. */
  reset(): void {
    finished = [];
    running.clear();
    sinceLaunch = [];
  },
};
