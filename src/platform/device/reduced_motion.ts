import { AccessibilityInfo } from "react-native";

let isReduced = false;

const follow = (isEnabled: boolean) => {
  isReduced = isEnabled;
};
AccessibilityInfo.isReduceMotionEnabled().then(follow);
AccessibilityInfo.addEventListener("reduceMotionChanged", follow);

/** Whether the user asked the system for less movement. */
export const prefersReducedMotion = (): boolean => isReduced;
