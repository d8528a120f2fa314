import { NavigationContainer, useNavigationContainerRef } from "@react-navigation/native";
import { type ComponentType, useEffect, useLayoutEffect } from "react";
import { goBack, type OpenScreen, openScreens } from "@/components/navigator/navigator";
import { ScreenFrame } from "@/components/navigator/screen_frame";
import type { ScreenName } from "@/components/navigator/screen_names";
import { expectBackPresses, onBackKey } from "@/platform/back_key";
import { Stack, stackOptions } from "@/platform/screen_stack";
import { useLiveValue } from "@/utils/live_value";

const stackState = (screens: readonly OpenScreen[]) => ({
  index: screens.length - 1,
  routes: screens.map(({ id, title, animationType, overlay, stack }) => ({
    key: id,
    name: "Screen" as const,
    params: { title, animation: animationType, isOverlay: overlay, isModal: stack > 0 },
  })),
});

interface NavigatorRootProps {
  getComponent: (name: ScreenName) => ComponentType<object>;
}

/** Shows the open screens. The list is the navigator's, which can be asked and changed at any time; the stack follows. */
export function NavigatorRoot({ getComponent }: NavigatorRootProps) {
  const screens = useLiveValue(openScreens);
  const stack = useNavigationContainerRef();
  const state = stackState(screens);
  useLayoutEffect(() => {
    if (screens.length > 0 && stack.isReady()) {
      stack.resetRoot(state);
    }
  }, [JSON.stringify(state)]);
  useEffect(() => onBackKey(goBack), []);
  useEffect(() => expectBackPresses(screens.length), [screens.length]);
  if (screens.length === 0) {
    return null;
  }
  return (
    <NavigationContainer ref={stack} initialState={state} documentTitle={{ enabled: false }}>
      <Stack.Navigator>
        <Stack.Screen name="Screen" options={({ route }) => stackOptions(route.params)}>
          {({ route }) => <ScreenFrame id={route.key} getComponent={getComponent} />}
        </Stack.Screen>
      </Stack.Navigator>
    </NavigationContainer>
  );
}
