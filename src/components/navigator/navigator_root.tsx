import { type ComponentType, useEffect, useState } from "react";
import { closeScreensAbove } from "@/components/navigator/close_screens_above";
import { goBack, hasUnsavedWork, type OpenScreen, openScreens } from "@/components/navigator/navigator";
import { ScreenFrame } from "@/components/navigator/screen_frame";
import type { ScreenName } from "@/components/navigator/screen_props";
import type { MessageFormatter } from "@/i18n/formatter";
import { useFormatter } from "@/i18n/formatter_context";
import { expectBackPresses, onBackKey } from "@/platform/views/back_key";
import { ScreenStack } from "@/platform/views/screen_stack";
import type { StackScreen } from "@/platform/views/types/screen_stack";
import { useLiveValue } from "@/utils/live_value";

/** The channel and the pages of the sign-in fill every window; all else is a list, a form or a text. */
export const isCard = ({ name, overlay }: OpenScreen, root: OpenScreen | undefined): boolean =>
  !overlay && name !== "Channel" && root?.name !== "SelectServer" && root?.name !== "Root";

const toStackScreen = (
  { formatMessage }: MessageFormatter,
  screen: OpenScreen,
  root: OpenScreen | undefined,
): StackScreen => ({
  id: screen.id,
  title: formatMessage(screen.title),
  animation: screen.animationType,
  isOverlay: screen.overlay,
  isModal: screen.stack > 0,
  isCard: isCard(screen, root),
});

/** What somebody is writing stays, and they are asked about it. */
function leaveScreensAbove(): void {
  // They go at once. Until they have moved away, somebody may have begun to write elsewhere.
  void closeScreensAbove();
  const top = openScreens.get().at(-1);
  if (top && hasUnsavedWork(top)) {
    goBack();
  }
}

interface NavigatorRootProps {
  getComponent: (name: ScreenName) => ComponentType<object>;
}

/** Shows the open screens. */
export function NavigatorRoot({ getComponent }: NavigatorRootProps) {
  const formatter = useFormatter();
  const screens = useLiveValue(openScreens);
  useEffect(() => onBackKey(goBack), []);
  const isOpen = screens.length > 0;
  useEffect(() => {
    // Before the first screen opens, a reloaded page finds the history as it was. Most often it fits.
    if (isOpen) {
      expectBackPresses(screens.length);
    }
  }, [isOpen, screens.length]);
  // Drawn from an effect, the first screen is seen before its own effects run.
  const [isShown, setIsShown] = useState(isOpen);
  useEffect(() => setIsShown(isOpen), [isOpen]);
  if (!isOpen || !isShown) {
    return null;
  }
  return (
    <ScreenStack
      screens={screens.map((screen) => toStackScreen(formatter, screen, screens[0]))}
      renderScreen={(id) => <ScreenFrame id={id} getComponent={getComponent} />}
      onPressBeside={leaveScreensAbove}
    />
  );
}
