import { sendReport } from "@/client/report_service";
import { BuildConfig } from "@/platform/build_config";

const LARGEST_BATCH = 20;
const QUIET_MS = 10_000;

interface AnalyticsEvent {
  userId: string;
  context: Record<string, unknown>;
  properties?: Record<string, unknown>;
  /** The name of a screen. */
  name?: string;
  event?: string;
  page?: Record<string, string>;
  anonymousId?: string;
}

export type AnalyticsClient = Record<"identify" | "screen" | "track", (event: AnalyticsEvent) => void>;

/** Sends what it is told in batches: when one is full, or when nothing more has come for a while. */
export function createAnalyticsClient(): AnalyticsClient {
  let batch: object[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;

  const flush = () => {
    clearTimeout(timer);
    sendReport(BuildConfig.AnalyticsUrl, { batch }, BuildConfig.SegmentApiKey);
    batch = [];
  };
  const add = (type: string) => (event: AnalyticsEvent) => {
    batch.push({ type, ...event });
    clearTimeout(timer);
    if (batch.length >= LARGEST_BATCH) {
      flush();
    } else {
      timer = setTimeout(flush, QUIET_MS);
    }
  };
  return { identify: add("identify"), screen: add("screen"), track: add("track") };
}
