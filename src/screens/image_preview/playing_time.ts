import { twoDigits } from "@/model/time/clock_time";

/** Minutes and seconds, and hours from the first one on. */
export function formatPlayingTime(time: number): string {
  const seconds = Math.floor(time);
  const parts = [Math.floor(seconds / 60) % 60, seconds % 60];
  return (seconds < 3600 ? parts : [Math.floor(seconds / 3600) % 24, ...parts]).map(twoDigits).join(":");
}
