import { useEffect, useEffectEvent } from "react";
import { useBackKey, useScreenEvents } from "@/components/navigator/use_screen";
import { askBeforeLeaving } from "@/platform/device/leave_guard";
import { MAY_DISCARD } from "@/platform/views/back_key";

/**
 * Keeps what somebody has written on this screen until they close it themselves. A screen that asks them, or that is
 * saving by then, can be left with the back key everywhere.
 */
export function useUnsavedWork(hasUnsavedWork: () => boolean, canGoBack = false): void {
  useScreenEvents({ hasUnsavedWork });
  const latest = useEffectEvent(hasUnsavedWork);
  useEffect(() => askBeforeLeaving(() => latest()), []);
  useBackKey(() => latest(), !MAY_DISCARD && !canGoBack);
}
