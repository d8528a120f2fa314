import type { ServerConfig } from "@/model/types/general";
import type { OpenedNotification } from "@/model/types/notifications";
import type { PostRecord } from "@/model/types/posts";

/** Events that cross the app without a way through the state, each with what it carries. */
export interface AppEvents {
  /** A logout has succeeded. */
  NAVIGATION_RESET: [];
  RESTART_APP: [];
  /** The user belongs to no team. */
  NAVIGATION_NO_TEAMS: [];
  /** The user's teams could not be loaded. */
  NAVIGATION_ERROR_TEAMS: [];
  /** The user is no longer a member of the current team, or it is gone. */
  leave_team: [];

  config_changed: [config: ServerConfig];
  server_version_changed: [version: string];

  /** A message has come while the app is in front. */
  NOTIFICATION_IN_APP: [notification: OpenedNotification];

  /** The first screen stands, and what lies hidden beside it may be built. */
  renderDrawer: [];
  /** Somebody is about to show a channel, which an open drawer would cover. */
  close_channel_drawer: [];
  /** The user has come to a channel to read and write there; nothing may cover it. */
  channel_visited: [channelId: string];
  switch_to_default_channel: [teamId: string];

  goToThread: [post: PostRecord];
  /** Somebody wants to see the newest message of the channel or thread: they have written there, or come for it. */
  "scroll-to-bottom": [placeId: string];
  /** Put a text into the open composer, at its cursor. */
  insert_to_draft: [text: string];
  insert_to_comment: [text: string];
  /** Asks the open composers to put what they hold into the state. */
  save_drafts: [];
  /** The user is about to be signed out without having asked for it: open forms keep what has been written. */
  save_forms: [];
}

export type AppEventHandler<Event extends keyof AppEvents> = (...values: AppEvents[Event]) => void;

const handlersByEvent = new Map<keyof AppEvents, Set<(...values: never) => void>>();

export const AppEventEmitter = {
  on<Event extends keyof AppEvents>(event: Event, handler: AppEventHandler<Event>): void {
    const handlers = handlersByEvent.get(event) ?? new Set();
    handlersByEvent.set(event, handlers.add(handler));
  },

  off<Event extends keyof AppEvents>(event: Event, handler: AppEventHandler<Event>): void {
    handlersByEvent.get(event)?.delete(handler);
  },

  emit<Event extends keyof AppEvents>(event: Event, ...values: AppEvents[Event]): void {
    for (const handler of [...(handlersByEvent.get(event) ?? [])]) {
      // "on" has let in only handlers that take these values.
      handler(...(values as never));
    }
  },
};
