/*
 * Assigns a handler to each kind of live event and carries out what it returns. `handleEvent`
 * finds the handler by the event's name, gives it the state at the arrival and dispatches the
 * resulting steps in order. Records and operations share one list: plain records go to the store,
 * functions run as operations. What `read` refuses is thrown out of the handler, before any step
 * has been dispatched, and ends up in the log.
 */
import { logError } from "@/actions/conventions";
import {
  loadChannel,
  loadNewChannel,
  loseTeam,
  receiveAddedToTeam,
  receiveConvertedChannel,
  receiveDeletedChannel,
  receiveMembership,
  receiveReading,
  receiveUserAdded,
  receiveUserRemoved,
} from "@/actions/live/channel_events";
import { type EventHandler, emit, read } from "@/actions/live/event_handler";
import {
  receiveOutsideMode,
  receivePreferences,
  receiveStatus,
  receiveTyping,
  receiveUser,
} from "@/actions/live/people_events";
import { loadNeedsOf, receiveNewPost } from "@/actions/live/post_events";
import { postDeleted, receivedPost } from "@/actions/posts/post_records";
import { getCustomEmojiForReaction } from "@/actions/posts/reactions";
import { Vadivi4 } from "@/client/vadivi4";
import type { WebSocketMessage } from "@/client/websocket_client";
import { WebsocketEvents } from "@/model/constants/websocket";
import { readDialog } from "@/model/integrations/sent_dialog";
import { getCurrentTeamId, getCurrentUserId } from "@/selectors/common";
import { AdminTypes } from "@/state/action_types/admin";
import { ChannelTypes } from "@/state/action_types/channels";
import { ChatAccessRuleTypes } from "@/state/action_types/chat_access_rules";
import { EmojiTypes } from "@/state/action_types/emojis";
import { GeneralTypes } from "@/state/action_types/general";
import { IntegrationTypes } from "@/state/action_types/integrations";
import { PostTypes } from "@/state/action_types/posts";
import { PreferenceTypes } from "@/state/action_types/preferences";
import { RoleTypes } from "@/state/action_types/roles";
import { TeamTypes } from "@/state/action_types/teams";
import type { Operation } from "@/state/types/actions";
import { toError } from "@/utils/to_error";

const receiveGreeting: EventHandler = ({ data: { server_version: version } }) => {
  // A greeting without a version, or with the one already known, as after a mere reconnect, gives
  // no steps.
  if (!version || version === Vadivi4.serverVersion) {
    return [];
  }
  // Set while the handler runs, thus before the step below is dispatched: listeners already find
  // the new version, and the same greeting again stays without effect.
  Vadivi4.serverVersion = version;
  return [emit("server_version_changed", version)];
};

/**
 * Names come from the server, so a lookup may find nothing; the `undefined` in the type makes
 * callers reckon with that.
 */
export const eventHandlers: Readonly<Record<string, EventHandler | undefined>> = {
  [WebsocketEvents.POSTED]: receiveNewPost,
  [WebsocketEvents.EPHEMERAL_MESSAGE]: receiveNewPost,
  // What the post needs is asked for first, but the post doesn't wait for the answer: steps are
  // started in turn, not awaited one by one.
  [WebsocketEvents.POST_EDITED]: (event) => {
    const post = read(event, "post");
    return [loadNeedsOf(post), receivedPost(post)];
  },
  [WebsocketEvents.POST_DELETED]: (event) => [postDeleted(read(event, "post"))],
  // The emoji is asked for along with the reaction, which is stored without waiting for it.
  [WebsocketEvents.REACTION_ADDED]: (event) => {
    const data = read(event, "reaction");
    return [getCustomEmojiForReaction(data.emoji_name), { type: PostTypes.RECEIVED_REACTION, data }];
  },
  [WebsocketEvents.REACTION_REMOVED]: (event) => [
    { type: PostTypes.REACTION_DELETED, data: read(event, "reaction") },
  ],
  [WebsocketEvents.EMOJI_ADDED]: (event) => [
    { type: EmojiTypes.RECEIVED_CUSTOM_EMOJI, data: read(event, "emoji") },
  ],

  // A new channel of another team is left alone, and one that is already held isn't loaded again.
  [WebsocketEvents.CHANNEL_CREATED]: ({ data }, state) =>
    data.team_id === getCurrentTeamId(state) ? loadNewChannel(state, data.channel_id) : [],
  // Loaded in any case, even if the channel is already held, unlike the two cases around it.
  [WebsocketEvents.DIRECT_ADDED]: ({ broadcast }) => [loadChannel(broadcast.channel_id)],
  [WebsocketEvents.OUTSIDE_CHANNEL_CREATED]: ({ broadcast }, state) =>
    loadNewChannel(state, broadcast.channel_id),
  [WebsocketEvents.CHANNEL_UPDATED]: (event) => [
    { type: ChannelTypes.RECEIVED_CHANNEL, data: read(event, "channel") },
  ],
  [WebsocketEvents.CHANNEL_CONVERTED]: receiveConvertedChannel,
  [WebsocketEvents.CHANNEL_DELETED]: receiveDeletedChannel,
  [WebsocketEvents.CHANNEL_VIEWED]: receiveReading,
  [WebsocketEvents.CHANNEL_MEMBER_UPDATED]: receiveMembership,
  [WebsocketEvents.USER_ADDED]: receiveUserAdded,
  [WebsocketEvents.USER_REMOVED]: receiveUserRemoved,

  [WebsocketEvents.ADDED_TO_TEAM]: receiveAddedToTeam,
  // Others who leave the team give no steps; only the user's own leaving takes it away here.
  [WebsocketEvents.LEAVE_TEAM]: ({ data: { user_id, team_id = "" } }, state) =>
    user_id === getCurrentUserId(state) ? [loseTeam(team_id)] : [],
  [WebsocketEvents.UPDATE_TEAM]: (event) => [{ type: TeamTypes.UPDATED_TEAM, data: read(event, "team") }],

  [WebsocketEvents.USER_UPDATED]: receiveUser,
  [WebsocketEvents.STATUS_CHANGED]: receiveStatus,
  [WebsocketEvents.MEMBER_STATUS_CHANGES]: receiveStatus,
  [WebsocketEvents.TYPING]: receiveTyping,
  // A role is filed by its name, so `read` insists on a name and not on an id. An added and an
  // updated role lead to the same record.
  [WebsocketEvents.ROLE_ADDED]: (event) => [{ type: RoleTypes.RECEIVED_ROLE, data: read(event, "role") }],
  [WebsocketEvents.ROLE_UPDATED]: (event) => [{ type: RoleTypes.RECEIVED_ROLE, data: read(event, "role") }],
  [WebsocketEvents.ROLE_REMOVED]: (event) => [{ type: RoleTypes.ROLE_DELETED, data: read(event, "role") }],

  // Put into a list, so that one preference takes the same path as several.
  [WebsocketEvents.PREFERENCE_CHANGED]: (event, state) =>
    receivePreferences(state, [read(event, "preference")]),
  // `read` checks each entry, and a single one without a category or name fails the whole event:
  // none of the list is stored. An empty name passes, a missing one doesn't.
  [WebsocketEvents.PREFERENCES_CHANGED]: (event, state) =>
    receivePreferences(state, read(event, "preferences")),
  [WebsocketEvents.PREFERENCES_DELETED]: (event) => [
    { type: PreferenceTypes.DELETED_PREFERENCES, data: read(event, "preferences") },
  ],

  [WebsocketEvents.HELLO]: receiveGreeting,
  // Listeners get the configuration with the event itself, as it is emitted before the record
  // reaches the store. An event without one changes nothing.
  [WebsocketEvents.CONFIG_CHANGED]: ({ data: { config } }) =>
    config
      ? [emit("config_changed", config), { type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data: config }]
      : [],
  // The statuses may stand in `data` or beside it, and `data` goes first. An empty list there
  // still counts, since `??` passes over only null and undefined.
  [WebsocketEvents.PLUGIN_STATUSES_CHANGED]: ({ data, plugin_statuses }) => [
    { type: AdminTypes.RECEIVED_PLUGIN_STATUSES, data: data.plugin_statuses ?? plugin_statuses },
  ],
  // For a dialog `read` only parses the JSON and demands no fields; whether it can be shown is up
  // to `readDialog`, and without a result there is no step.
  [WebsocketEvents.OPEN_DIALOG]: (event) => {
    const data = readDialog(read(event, "dialog"));
    return data ? [{ type: IntegrationTypes.RECEIVED_DIALOG, data }] : [];
  },

  [WebsocketEvents.OUTSIDE_MODE_CHANGED]: receiveOutsideMode,
  // Missing fields are replaced by an empty id and 0 here, whereas `read` would throw.
  [WebsocketEvents.OUTSIDE_PRESENCE_CHANGED]: ({ data: { outside_user_id = "", presence = 0 } }) => [
    {
      type: ChatAccessRuleTypes.UPDATE_CHAT_ACCESS_RULE_PRESENCE_RECEIVED,
      data: { outside_user_id, presence },
    },
  ],
};

/** Brings the state up to what the server tells. An event that cannot be understood costs only itself. */
export function handleEvent(event: WebSocketMessage): Operation<Promise<void>> {
  return async (dispatch, getState) => {
    // Covers both the building of the steps and their running, so the promise resolves even after
    // a failure, and the events that follow aren't held up by it.
    try {
      // Without the check for an own property, a name such as "constructor" would find a function
      // that every object inherits. Unknown events get no handler and so no steps.
      const handler = Object.hasOwn(eventHandlers, event.event) ? eventHandlers[event.event] : undefined;
      const steps = handler?.(event, getState()) ?? [];
      // Each step starts in the order of the list, and a record is stored before the next step
      // begins. Operations then run side by side. If one rejects, the others go on, but only the
      // first error is logged; if a step throws at once, those after it are never dispatched.
      await Promise.all(
        // Both branches are alike, but each fits one of the two signatures of `dispatch`.
        steps.map((step): unknown => (typeof step === "function" ? dispatch(step) : dispatch(step))),
      );
    } catch (error) {
      dispatch(logError(toError(error)));
    }
  };
}
