import { useEffect, useEffectEvent } from "react";
import { useScreenEvents } from "@/components/navigator/use_screen";
import { askBeforeLeaving } from "@/platform/device/leave_guard";

/** Keeps what somebody has written on this screen until they close it themselves. */
export function useUnsavedWork(hasUnsavedWork: () => boolean): void {
  useScreenEvents({ hasUnsavedWork });
  const latest = useEffectEvent(hasUnsavedWork);
  useEffect(() => askBeforeLeaving(() => latest()), []);
}
