/** The events that leave the device; all others only say what the client does. */
const REPORTED_EVENTS = new Set([
  "api_posts_create",
  "api_interactive_messages_button_clicked",
  "api_interactive_messages_menu_selected",
  "api_interactive_messages_dialog_submitted",
]);

/** Says nothing about where in the app the user is. */
export const NO_PAGE = { path: "", referrer: "", search: "", title: "", url: "" };
export const ANONYMOUS_ID = "0".repeat(26);

export interface AnalyticsEvent {
  event: string;
  userId: string;
  properties: Record<string, unknown>;
  context: Record<string, unknown>;
  page: typeof NO_PAGE;
  anonymousId: string;
}

export interface AnalyticsClient {
  track(event: AnalyticsEvent): void;
}

/** Filled by the shell while the server allows diagnostics. */
export const Analytics: { client: AnalyticsClient | null; context: Record<string, unknown> } = {
  client: null,
  context: { ip: "0.0.0.0" },
};

export function reportEvent(event: string, diagnosticId: string, properties: Record<string, unknown>): void {
  if (!REPORTED_EVENTS.has(event)) return;
  Analytics.client?.track({
    event: "event",
    userId: diagnosticId,
    properties,
    context: Analytics.context,
    page: NO_PAGE,
    anonymousId: ANONYMOUS_ID,
  });
}
