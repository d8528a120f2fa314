import { vi } from "vitest";

/**
 * For tests with several users: an app of its own, as on a device of its own. What its modules hold, such as the
 * session and the live connection, is not shared with the others.
 */
export async function loadApp() {
  vi.resetModules();
  return {
    ...(await import("@/client/transport")),
    ...(await import("@/model/app_event_emitter")),
    ...(await import("@/client/vadivi4")),
    ...(await import("@/shell/create_store")),
    ...(await import("@/testing/test_facilities")),
    ...(await import("@/actions/session/server")),
    ...(await import("@/actions/session/session")),
    ...(await import("@/actions/people/account")),
    ...(await import("@/actions/teams/team_view")),
    ...(await import("@/actions/channels/channel_changes")),
    ...(await import("@/actions/channels/channel_members")),
    ...(await import("@/actions/channels/channel_view")),
    ...(await import("@/actions/channels/read_marks")),
    ...(await import("@/actions/posts/channel_posts")),
    ...(await import("@/actions/posts/drafts")),
    ...(await import("@/actions/posts/posts")),
    ...(await import("@/actions/posts/reactions")),
    ...(await import("@/actions/live/watched_messages")),
    ...(await import("@/actions/live/websocket")),
    ...(await import("@/unused/actions/channels")),
  };
}

export type App = Awaited<ReturnType<typeof loadApp>>;
