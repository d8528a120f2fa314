/*
 * Builds the native stack navigator and translates the app's description of a screen into its
 * options: the library's header stays hidden, and an overlay becomes a transparent modal, which
 * leaves the screen under it in view.
 */
import {
  createNativeStackNavigator,
  type NativeStackNavigationOptions,
} from "@react-navigation/native-stack";
import type { StackScreen } from "./types/screen_stack";

export const Stack = createNativeStackNavigator<{ Screen: StackScreen }>();

const animations = {
  none: "none",
  fade: "fade",
  slide: "slide_from_right",
  "slide-up": "slide_from_bottom",
} as const;

export const stackOptions = ({ title, animation, isOverlay }: StackScreen): NativeStackNavigationOptions => ({
  title,
  headerShown: false,
  animation: animations[animation],
  presentation: isOverlay ? "transparentModal" : "card",
  contentStyle: { backgroundColor: "transparent" },
});
