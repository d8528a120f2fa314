import { type AnalyticsClient, createAnalyticsClient } from "@/client/analytics_client";
import type { ServerConfig } from "@/model/types/general";
import { BuildConfig } from "@/platform/build_config";
import { deviceInfo, isTablet } from "@/platform/device/device_info";
import { getWindowSize } from "@/platform/views/window_size";

/** When a wait began that is reported once the screen is there, in milliseconds since the epoch; 0 when idle. */
export const LoadTimeCounters = { initialLoad: 0, channelSwitch: 0, teamSwitch: 0 };

export type LoadTimeCounter = keyof typeof LoadTimeCounters;

/** The events that leave the device; all others only say what the client does. */
const REPORTED_EVENTS = new Set([
  "api_posts_create",
  "api_interactive_messages_button_clicked",
  "api_interactive_messages_menu_selected",
  "api_interactive_messages_dialog_submitted",
]);

/** Says nothing about where in the app the user is. */
const NO_PAGE = { path: "", referrer: "", search: "", title: "", url: "" };
const ANONYMOUS_ID = "0".repeat(26);

interface AnalyticsState {
  /** Only there while the server allows diagnostics. */
  client: AnalyticsClient | null;
  context: Record<string, unknown>;
  /** Names the server, not the person. */
  diagnosticId: string;
}

export const Analytics: AnalyticsState = { client: null, context: {}, diagnosticId: "" };

function describeDevice(config: ServerConfig): Record<string, unknown> {
  const { appVersion: version, buildNumber: build, systemVersion: os } = deviceInfo;
  const { height, width } = getWindowSize();
  return {
    app: { version, build },
    device: { dimensions: { height, width }, isTablet: isTablet(), os },
    ip: "0.0.0.0",
    server: config.Version,
  };
}

/** Follows what the server allows now. */
export function configureAnalytics(
  config: ServerConfig,
  createClient: () => AnalyticsClient = createAnalyticsClient,
): void {
  const { DiagnosticsEnabled, DiagnosticId } = config;
  if (DiagnosticsEnabled !== "true" || !DiagnosticId || !BuildConfig.SegmentApiKey) {
    Analytics.client = null;
    return;
  }
  if (Analytics.client) {
    return;
  }
  Analytics.client = createClient();
  Analytics.diagnosticId = DiagnosticId;
  Analytics.context = describeDevice(config);
  Analytics.client.identify({
    userId: DiagnosticId,
    context: Analytics.context,
    page: NO_PAGE,
    anonymousId: ANONYMOUS_ID,
  });
}

/** Reports how long the user has waited for a screen. Without analytics the counter goes on. */
export function recordTime(name: string, counter: LoadTimeCounter, userId: string): void {
  const { client, context, diagnosticId } = Analytics;
  if (!client) {
    return;
  }
  const time = Date.now() - LoadTimeCounters[counter];
  LoadTimeCounters[counter] = 0;
  client.screen({ userId: diagnosticId, name, context, properties: { actual_user_id: userId, time } });
}

export function reportEvent(event: string, diagnosticId: string, properties: Record<string, unknown>): void {
  if (!REPORTED_EVENTS.has(event)) {
    return;
  }
  Analytics.client?.track({
    event: "event",
    userId: diagnosticId,
    properties,
    context: Analytics.context,
    page: NO_PAGE,
    anonymousId: ANONYMOUS_ID,
  });
}
