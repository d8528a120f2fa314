/** Measures by name how long the user waits. */
export interface TelemetryRecorder {
  start(names: string[], startTime?: number): void;
  end(names: string[]): void;
  reset(): void;
  save(): void;
}

const ignore = () => {};

/** Silent until the shell lays a recorder over it, in builds that report such times. */
export const Telemetry: TelemetryRecorder = { start: ignore, end: ignore, reset: ignore, save: ignore };
