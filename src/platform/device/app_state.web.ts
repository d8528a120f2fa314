/*
 * Takes the app's state from the page's visibility and tells listeners of changes. Several browser
 * events can announce the same change, so each listener keeps the last state it was told and hears
 * only a different one.
 */
import type { AppStateName } from "./types/app_state";

export function getAppState(): AppStateName {
  return globalThis.document?.visibilityState === "hidden" ? "background" : "active";
}

export function addAppStateListener(listener: (state: AppStateName) => void): () => void {
  let reported = getAppState();
  const report = (state: AppStateName) => {
    if (state === reported) {
      return;
    }
    reported = state;
    listener(state);
  };
  const listening = new AbortController();
  const { signal } = listening;
  document.addEventListener("visibilitychange", () => report(getAppState()), { signal });
  // A closed page may never report that it was hidden.
  window.addEventListener("pagehide", () => report("background"), { signal });
  window.addEventListener("pageshow", () => report(getAppState()), { signal });
  // One abort removes all three listeners, as they share the signal.
  return () => listening.abort();
}
