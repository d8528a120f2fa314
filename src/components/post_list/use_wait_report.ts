import { useEffect } from "react";
import { Telemetry } from "@/utils/telemetry";

/** How long the user waited for a channel or a thread, or for the app itself. */
const WAITS = [
  "channel:switch_initial",
  "channel:switch_loaded",
  "post_list:permalink",
  "post_list:thread",
  "team:switch",
  "start:overall",
];

/** The wait is over when the oldest post is there. */
export function useWaitReport(isOldestPost: boolean): void {
  useEffect(() => {
    if (isOldestPost) {
      Telemetry.end(WAITS);
      Telemetry.save();
    }
  }, [isOldestPost]);
}
