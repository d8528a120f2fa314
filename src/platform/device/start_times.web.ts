/*
 * Gathers the times of the page's start and hands them over with the first paint. The browser
 * counts from `timeOrigin`, so adding it gives times since the epoch.
 */
import type { StartTimes } from "./types/start_times";

/**
 * Taken while the module loads; inside the function it would measure the call instead.
 */
const scriptEnd = globalThis.performance?.now();

/** Calls back once, when the first text or picture of the app has appeared. */
export function onStartMeasured(listener: (times: StartTimes) => void): void {
  const { timeOrigin } = performance;
  const script = performance.getEntriesByType("resource").find(({ name }) => name.endsWith(".js"));
  new PerformanceObserver((paints, observer) => {
    const [first] = paints.getEntriesByName("first-contentful-paint");
    // Another paint, such as "first-paint", may arrive alone; the observer then keeps waiting.
    if (!first) {
      return;
    }
    observer.disconnect();
    listener({
      appReload: timeOrigin,
      processPackagesStart: timeOrigin + (script ? script.startTime + script.duration : 0),
      processPackagesEnd: timeOrigin + scriptEnd,
      appContentAppeared: timeOrigin + first.startTime,
    });
  }).observe({ type: "paint", buffered: true });
}
