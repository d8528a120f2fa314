import { createContext, useContext, useEffect, useEffectEvent, useLayoutEffect } from "react";
import {
  callsOfScreen,
  isOnTop,
  listenToScreen,
  Navigator,
  type ScreenCalls,
  type ScreenEvents,
} from "@/components/navigator/navigator";
import { onBackKey } from "@/platform/views/back_key";

interface ScreenHandle extends ScreenCalls {
  componentId: string;
}

export const createScreenHandle = (componentId: string): ScreenHandle => ({
  componentId,
  ...callsOfScreen(componentId),
});

export const ScreenContext = createContext<ScreenHandle>({ componentId: "", ...Navigator });

/** The calls of the screen that this view is drawn in. */
export const useScreen = (): ScreenHandle => useContext(ScreenContext);

/** What happens to the screen that this view is drawn in. */
export function useScreenEvents(events: ScreenEvents): void {
  const { componentId } = useScreen();
  const latest = useEffectEvent(() => events);
  const handlesBack = events.backPress !== undefined;
  // Before the screen can be seen, so that its first press isn't lost.
  useLayoutEffect(
    () =>
      listenToScreen(componentId, {
        willAppear: () => latest().willAppear?.(),
        willDisappear: () => latest().willDisappear?.(),
        didDisappear: () => latest().didDisappear?.(),
        hasUnsavedWork: () => latest().hasUnsavedWork?.() ?? false,
        backPress: handlesBack ? () => latest().backPress?.() : undefined,
        get barButtons() {
          return latest().barButtons;
        },
      }),
    [componentId, handlesBack],
  );
}

/**
 * Asks this view before the back key closes anything; true keeps the press from the others. The last to become active
 * is asked first. A covered screen is not asked.
 */
export function useBackKey(handler: () => boolean, isActive = true): void {
  const { componentId } = useScreen();
  const latest = useEffectEvent(handler);
  useEffect(() => {
    if (isActive) {
      return onBackKey(() => (componentId === "" || isOnTop(componentId)) && latest());
    }
  }, [componentId, isActive]);
}
