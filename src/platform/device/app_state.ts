/*
 * Reduces the system's app states to two: whatever isn't "background", such as "inactive", counts
 * as active.
 */
import { AppState } from "react-native";

import type { AppStateName } from "./types/app_state";

const nameOf = (state: string): AppStateName => (state === "background" ? "background" : "active");

export function getAppState(): AppStateName {
  return nameOf(AppState.currentState);
}

export function addAppStateListener(listener: (state: AppStateName) => void): () => void {
  // Going from active to inactive therefore reports "active" twice.
  const subscription = AppState.addEventListener("change", (state) => listener(nameOf(state)));
  return () => subscription.remove();
}
