import { vi } from "vitest";

/**
 * For tests with several users: an app of its own, as on a device of its own. What its modules hold, such as the
 * session and the live connection, is not shared with the others.
 */
export async function loadApp() {
  vi.resetModules();
  return {
    ...(await import("@/client/transport")),
    ...(await import("@/client/vadivi4")),
    ...(await import("@/shell/create_store")),
    ...(await import("@/shell/test_facilities")),
    ...(await import("@/actions/general")),
    ...(await import("@/actions/session")),
    ...(await import("@/actions/team_view")),
    ...(await import("@/actions/channel_view")),
    ...(await import("@/actions/channel_posts")),
    ...(await import("@/actions/posts")),
    ...(await import("@/actions/reactions")),
    ...(await import("@/actions/websocket")),
  };
}

export type App = Awaited<ReturnType<typeof loadApp>>;
