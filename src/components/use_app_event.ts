import { useEffectEvent, useLayoutEffect } from "react";
import { AppEventEmitter } from "@/utils/app_event_emitter";

/** Hears an event of the app for as long as the view is mounted. */
export function useAppEvent<Values extends unknown[]>(
  event: string,
  handler: (...values: Values) => void,
): void {
  const latest = useEffectEvent(handler);
  // Other views may emit the event from the effects of their first display.
  useLayoutEffect(() => {
    const listener = (...values: Values) => latest(...values);
    AppEventEmitter.on(event, listener);
    return () => AppEventEmitter.off(event, listener);
  }, [event]);
}
