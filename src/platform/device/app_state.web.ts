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
  const handlers = [
    [document, "visibilitychange", () => report(getAppState())],
    // A closed page may never report that it was hidden.
    [window, "pagehide", () => report("background")],
    [window, "pageshow", () => report(getAppState())],
  ] as const;
  for (const [target, type, handler] of handlers) {
    target.addEventListener(type, handler);
  }
  return () => {
    for (const [target, type, handler] of handlers) {
      target.removeEventListener(type, handler);
    }
  };
}
