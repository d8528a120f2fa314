import type { StartTimes } from "./types/start_times";

/** No installed package measures the start of a process. */
export function onStartMeasured(_listener: (times: StartTimes) => void): void {}
