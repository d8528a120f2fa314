import { BaseNavigationContainer, DefaultTheme, useNavigationContainerRef } from "@react-navigation/native";
import {
  createNativeStackNavigator,
  type NativeStackNavigationOptions,
} from "@react-navigation/native-stack";
import { useLayoutEffect, useState } from "react";
import type { ScreenStackProps, StackScreen } from "./types/screen_stack";

const Stack = createNativeStackNavigator<{ Screen: StackScreen }>();

const animations = {
  none: "none",
  fade: "fade",
  slide: "slide_from_right",
  "slide-up": "slide_from_bottom",
} as const;

const stackOptions = ({ title, animation, isOverlay }: StackScreen): NativeStackNavigationOptions => ({
  title,
  headerShown: false,
  animation: animations[animation],
  presentation: isOverlay ? "transparentModal" : "card",
  contentStyle: { backgroundColor: "transparent" },
});

const stackState = (screens: readonly StackScreen[]) => ({
  index: screens.length - 1,
  routes: screens.map((screen) => ({ key: screen.id, name: "Screen" as const, params: screen })),
});

type Screens = readonly StackScreen[];

const idsOf = (screens: Screens) => screens.map(({ id }) => id).join();

/** Where those begin that the lowest screen in sight shows through. */
const placeOfOverlays = (screens: Screens) => screens.findLastIndex(({ isOverlay }) => !isOverlay) + 1;

/**
 * A screen that can be seen through others stays until they have gone, and none gets in between: the library would add
 * the upper ones to the window a second time, which ends the app.
 */
function keepBeneath(shown: Screens, screens: Screens): Screens {
  const beneath = shown.slice(0, placeOfOverlays(shown));
  const overlays = screens.slice(placeOfOverlays(screens));
  const staying = shown.slice(beneath.length).some(({ id }) => overlays.some((overlay) => overlay.id === id));
  return staying ? [...beneath, ...overlays] : screens;
}

/**
 * Shows these screens on top of each other. The library has a list of its own, which follows. Its usual container would
 * also answer the back key, and close a screen that the app takes for open.
 */
export function ScreenStack({ screens, renderScreen }: ScreenStackProps) {
  const stack = useNavigationContainerRef();
  const [shown, setShown] = useState(screens);
  const next = keepBeneath(shown, screens);
  if (idsOf(next) !== idsOf(shown)) {
    setShown(next);
  }
  const state = stackState(next);
  useLayoutEffect(() => {
    if (stack.isReady()) {
      stack.resetRoot(state);
    }
  }, [JSON.stringify(state)]);
  return (
    <BaseNavigationContainer ref={stack} initialState={state} theme={DefaultTheme}>
      <Stack.Navigator>
        <Stack.Screen name="Screen" options={({ route }) => stackOptions(route.params)}>
          {({ route }) => renderScreen(route.key)}
        </Stack.Screen>
      </Stack.Navigator>
    </BaseNavigationContainer>
  );
}
