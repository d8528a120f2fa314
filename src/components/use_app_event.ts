import { useEffectEvent, useLayoutEffect } from "react";
import { AppEventEmitter, type AppEventHandler, type AppEvents } from "@/model/app_event_emitter";

/** Hears an event of the app for as long as the view is mounted. */
export function useAppEvent<Event extends keyof AppEvents>(
  event: Event,
  handler: AppEventHandler<Event>,
): void {
  const latest = useEffectEvent(handler);
  // Other views may emit the event from the effects of their first display.
  useLayoutEffect(() => {
    const listener: AppEventHandler<Event> = (...values) => latest(...values);
    AppEventEmitter.on(event, listener);
    return () => AppEventEmitter.off(event, listener);
  }, [event]);
}
