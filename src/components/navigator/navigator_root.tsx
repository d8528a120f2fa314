import { type ComponentType, useEffect } from "react";
import { goBack, type OpenScreen, openScreens } from "@/components/navigator/navigator";
import { ScreenFrame } from "@/components/navigator/screen_frame";
import type { ScreenName } from "@/components/navigator/screen_names";
import { expectBackPresses, onBackKey } from "@/platform/back_key";
import { ScreenStack } from "@/platform/screen_stack";
import type { StackScreen } from "@/platform/types/screen_stack";
import { useLiveValue } from "@/utils/live_value";

const toStackScreen = ({ id, title, animationType, overlay, stack }: OpenScreen): StackScreen => ({
  id,
  title,
  animation: animationType,
  isOverlay: overlay,
  isModal: stack > 0,
});

interface NavigatorRootProps {
  getComponent: (name: ScreenName) => ComponentType<object>;
}

/** Shows the open screens. */
export function NavigatorRoot({ getComponent }: NavigatorRootProps) {
  const screens = useLiveValue(openScreens);
  useEffect(() => onBackKey(goBack), []);
  useEffect(() => expectBackPresses(screens.length), [screens.length]);
  if (screens.length === 0) {
    return null;
  }
  return (
    <ScreenStack
      screens={screens.map(toStackScreen)}
      renderScreen={(id) => <ScreenFrame id={id} getComponent={getComponent} />}
    />
  );
}
