import { selectLandingChannel } from "@/actions/channels/channel_changes";
import { getChannelStats, takeBackLeaving } from "@/actions/channels/channel_members";
import { readCurrentChannel } from "@/actions/channels/channel_view";
import { fetchMyChannelsAndMembers } from "@/actions/channels/channels";
import { addUpTeam, askAgainAfterLoads, getChannelAndMyMember } from "@/actions/channels/late_counts";
import { followReading } from "@/actions/channels/read_marks";
import { logError } from "@/actions/conventions";
import type { News } from "@/actions/late_answers";
import { insist } from "@/actions/live/insist";
import { handleNewPost } from "@/actions/live/live_posts";
import { notifyOfPost } from "@/actions/live/post_notice";
import { meetPeople } from "@/actions/people/missing_people";
import { getMe } from "@/actions/people/users";
import { getProfilesAndStatusesForPosts } from "@/actions/posts/post_needs";
import { postDeleted, receivedPost } from "@/actions/posts/post_records";
import { getCustomEmojiForReaction } from "@/actions/posts/reactions";
import { getPost } from "@/actions/posts/received_posts";
import { getMyTeamMembers, getMyTeamUnreads, getTeam } from "@/actions/teams/teams";
import { Vadivi4 } from "@/client/vadivi4";
import type { EventData, WebSocketMessage } from "@/client/websocket_client";
import { AppEventEmitter, type AppEvents } from "@/model/app_event_emitter";
import { General } from "@/model/constants/general";
import { Preferences } from "@/model/constants/preferences";
import { WebsocketEvents } from "@/model/constants/websocket";
import { fromAutoResponder } from "@/model/posts/post_utils";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { CustomEmojiRecord } from "@/model/types/emojis";
import type { InteractiveDialogRecord } from "@/model/types/integrations";
import type { PostRecord, ReactionRecord } from "@/model/types/posts";
import type { PreferenceRecord } from "@/model/types/preferences";
import type { RoleRecord } from "@/model/types/roles";
import type { TeamRecord } from "@/model/types/teams";
import type { UserStatus } from "@/model/types/users";
import { getAppState } from "@/platform/device/app_state";
import { clearChannelNotifications } from "@/platform/notifications/channel_notifications";
import {
  getAllChannels,
  getCurrentChannelId,
  getCurrentTeamId,
  getCurrentUser,
  getCurrentUserId,
  getTeams,
} from "@/selectors/common";
import { getChatAccessRule } from "@/selectors/contacts";
import { getConfig, showsArchivedChannels } from "@/selectors/general";
import { getAllPosts } from "@/selectors/posts";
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
import { UserTypes } from "@/state/action_types/users";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { readJson } from "@/utils/parse_json";
import { toError } from "@/utils/to_error";

type Step = News | Operation<unknown>;

/** What follows from an event, step by step, given the state in which it arrives. */
type EventHandler = (event: WebSocketMessage, state: StoreState) => Step[];

/** The records that travel as JSON texts, by the field that holds them. */
interface SentRecords {
  post: PostRecord;
  channel: ChannelRecord;
  channelMember: ChannelMemberRecord;
  team: TeamRecord;
  role: RoleRecord;
  preference: PreferenceRecord;
  preferences: PreferenceRecord[];
  reaction: ReactionRecord;
  emoji: CustomEmojiRecord;
  dialog: InteractiveDialogRecord;
}

/** Throws at a text that is no record, which ends the handling of the event. */
function read<Field extends keyof SentRecords>({ data }: WebSocketMessage, field: Field): SentRecords[Field] {
  return readJson(String(data[field]));
}

const emit =
  <Event extends keyof AppEvents>(event: Event, ...values: AppEvents[Event]): Operation =>
  () =>
    AppEventEmitter.emit(event, ...values);

const receivedStatus = (user_id: string, status: UserStatus): Step => ({
  type: UserTypes.RECEIVED_STATUSES,
  data: [{ user_id, status }],
});

/** Whoever is told of a message wants to know who has written it. */
const loadNeedsAndNotify =
  (post: PostRecord, data: EventData): Operation<Promise<void>> =>
  async (dispatch) => {
    await dispatch(loadNeedsOf(post));
    dispatch(notifyOfPost(post, data));
  };

const loadNeedsOf =
  (post: PostRecord): Operation<Promise<void>> =>
  (dispatch, getState) =>
    getProfilesAndStatusesForPosts([post], dispatch, getState);

const receiveNewPost: EventHandler = (event, state) => {
  const post = read(event, "post");
  const isAuthorHere = post.user_id !== getCurrentUserId(state) && !fromAutoResponder(post);
  return [
    handleNewPost(post, event.data),
    loadNeedsAndNotify(post, event.data),
    ...(isAuthorHere ? [receivedStatus(post.user_id, General.ONLINE)] : []),
  ];
};

const loadNewChannel = (state: StoreState, channelId = ""): Step[] =>
  channelId && !getAllChannels(state)[channelId] ? [insist(getChannelAndMyMember(channelId))] : [];

const switchToDefaultChannel = (state: StoreState) =>
  emit(General.SWITCH_TO_DEFAULT_CHANNEL, getCurrentTeamId(state));

const reloadChannels = (state: StoreState) => insist(fetchMyChannelsAndMembers(getCurrentTeamId(state)));

/** The user has been taken out of a channel, which may just be loading. */
function loseChannel(state: StoreState, id = ""): Step[] {
  const { team_id, type } = getAllChannels(state)[id] ?? { type: General.PRIVATE_CHANNEL };
  return [
    { type: ChannelTypes.LEAVE_CHANNEL, data: { id, user_id: getCurrentUserId(state), team_id, type } },
    ...(id === getCurrentChannelId(state) ? [switchToDefaultChannel(state)] : []),
  ];
}

const receiveDeletedChannel: EventHandler = ({ data, broadcast }, state) => {
  const { channel_id: id = "", team_id, delete_at: deleteAt } = data;
  if (broadcast.team_id !== getCurrentTeamId(state)) {
    return [];
  }
  const viewArchivedChannels = showsArchivedChannels(state);
  const isLost = id === getCurrentChannelId(state) && !viewArchivedChannels;
  return [
    ...(isLost ? [...selectLandingChannel(state), switchToDefaultChannel(state)] : []),
    {
      type: ChannelTypes.RECEIVED_CHANNEL_DELETED,
      data: { id, team_id, deleteAt, viewArchivedChannels },
    },
    reloadChannels(state),
  ];
};

const receiveUserAdded: EventHandler = ({ data, broadcast }, state) => {
  const { channel_id = "" } = broadcast;
  const { user_id = "", team_id } = data;
  const isMe = user_id === getCurrentUserId(state) && team_id === getCurrentTeamId(state);
  return [
    { type: ChannelTypes.CHANNEL_MEMBER_ADDED, data: { channel_id, user_id } },
    ...(channel_id === getCurrentChannelId(state) ? [getChannelStats(channel_id)] : []),
    ...(isMe ? [takeBackLeaving(channel_id), insist(getChannelAndMyMember(channel_id))] : []),
  ];
};

const receiveUserRemoved: EventHandler = ({ data, broadcast }, state) => {
  const { channel_id = "", user_id = "" } = data;
  const removed: Step = {
    type: ChannelTypes.CHANNEL_MEMBER_REMOVED,
    data: { channel_id: broadcast.channel_id ?? "", user_id },
  };
  const teamId = getCurrentTeamId(state);
  if (broadcast.user_id === getCurrentUserId(state) && teamId) {
    return [removed, ...loseChannel(state, channel_id), addUpTeam(teamId), reloadChannels(state)];
  }
  return channel_id === getCurrentChannelId(state) ? [removed, getChannelStats(channel_id)] : [removed];
};

const receiveAddedToTeam: EventHandler = ({ data: { team_id = "", channel_id = "", remover_id } }, state) => {
  if (!remover_id) {
    return [insist(getTeam(team_id)), insist(getMyTeamMembers()), insist(getMyTeamUnreads())];
  }
  const isHere = getAllChannels(state)[channel_id]?.team_id === getCurrentTeamId(state);
  return isHere ? [...loseChannel(state, channel_id), reloadChannels(state)] : [];
};

/** The user is no longer a member of the team. */
export function loseTeam(id: string): Operation {
  return (dispatch, getState) => {
    const state = getState();
    dispatch({ type: TeamTypes.LEAVE_TEAM, data: getTeams(state)[id] ?? { id } });
    // Whoever listens looks for another team.
    if (id === getCurrentTeamId(state)) {
      AppEventEmitter.emit(WebsocketEvents.LEAVE_TEAM);
    }
  };
}

const receiveUser: EventHandler = ({ data: { user } }, state) => {
  if (!user) {
    return [];
  }
  if (user.id !== getCurrentUserId(state)) {
    return [{ type: UserTypes.RECEIVED_PROFILES, data: { [user.id]: user } }];
  }
  // The event holds what anybody may see of the user.
  return user.update_at > (getCurrentUser(state)?.update_at ?? 0) ? [insist(getMe())] : [];
};

/** Whoever goes on typing says so again and again; without that, it ends by itself. */
const receiveTyping: EventHandler = ({ data, broadcast }, state) => {
  const { user_id: userId = "", parent_id = "" } = data;
  const { channel_id = "" } = broadcast;
  const notice = { id: channel_id + parent_id, userId, now: Date.now() };
  const time = Number.parseInt(getConfig(state).TimeBetweenUserTypingUpdatesMilliseconds ?? "", 10);
  return [
    { type: WebsocketEvents.TYPING, data: notice },
    (dispatch) => {
      setTimeout(() => dispatch({ type: WebsocketEvents.STOP_TYPING, data: notice }), time);
    },
    meetPeople([userId]),
  ];
};

const receivePreferences = (state: StoreState, preferences: PreferenceRecord[]): Step[] => {
  const posts = getAllPosts(state);
  const flagged = preferences.filter(({ category }) => category === Preferences.CATEGORY_FLAGGED_POST);
  const shown = preferences.filter(
    ({ category, value }) => category === Preferences.CATEGORY_DIRECT_CHANNEL_SHOW && value === "true",
  );
  return [
    ...flagged.filter(({ name }) => !posts[name]).map(({ name }) => getPost(name)),
    // Conversations that another device has opened need their people.
    meetPeople(shown.map(({ name }) => name)),
    { type: PreferenceTypes.RECEIVED_PREFERENCES, data: preferences },
  ];
};

const receiveStatus: EventHandler = ({ data: { user_id, status } }) =>
  user_id && status ? [receivedStatus(user_id, status)] : [];

const receiveGreeting: EventHandler = ({ data: { server_version: version } }) => {
  if (!version || version === Vadivi4.serverVersion) {
    return [];
  }
  Vadivi4.serverVersion = version;
  return [emit(General.SERVER_VERSION_CHANGED, version)];
};

const receiveOutsideMode: EventHandler = ({ data: { otherUser = "", mode } }, state) => {
  const { temp_start = 0, temp_type = 0, temp_quantity = 0 } = getChatAccessRule(state, otherUser) ?? {};
  const before = { tempstart: temp_start, temptype: temp_type, tempquantity: temp_quantity };
  return [{ type: ChatAccessRuleTypes.OUTSIDE_MODE_CHANGE, data: { otherUser, mode, ...before } }];
};

const handlers: Readonly<Record<string, EventHandler | undefined>> = {
  [WebsocketEvents.POSTED]: receiveNewPost,
  [WebsocketEvents.EPHEMERAL_MESSAGE]: receiveNewPost,
  [WebsocketEvents.POST_EDITED]: (event) => {
    const post = read(event, "post");
    return [loadNeedsOf(post), receivedPost(post)];
  },
  [WebsocketEvents.POST_DELETED]: (event) => [postDeleted(read(event, "post"))],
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

  [WebsocketEvents.CHANNEL_CREATED]: ({ data }, state) =>
    data.team_id === getCurrentTeamId(state) ? loadNewChannel(state, data.channel_id) : [],
  [WebsocketEvents.DIRECT_ADDED]: ({ broadcast }) => [
    insist(getChannelAndMyMember(broadcast.channel_id ?? "")),
  ],
  [WebsocketEvents.OUTSIDE_CHANNEL_CREATED]: ({ broadcast }, state) =>
    loadNewChannel(state, broadcast.channel_id),
  [WebsocketEvents.CHANNEL_UPDATED]: (event) => [
    { type: ChannelTypes.RECEIVED_CHANNEL, data: read(event, "channel") },
  ],
  [WebsocketEvents.CHANNEL_CONVERTED]: ({ data }, state) => {
    const channel = getAllChannels(state)[data.channel_id ?? ""];
    const converted = channel && { ...channel, type: General.PRIVATE_CHANNEL };
    return converted
      ? [{ type: ChannelTypes.RECEIVED_CHANNEL, data: converted }]
      : [() => askAgainAfterLoads(data.channel_id ?? "")];
  },
  [WebsocketEvents.CHANNEL_DELETED]: receiveDeletedChannel,
  [WebsocketEvents.CHANNEL_VIEWED]: ({ data: { channel_id = "" }, broadcast }, state) => {
    const isSeenHere = channel_id === getCurrentChannelId(state) && getAppState() === "active";
    const isMine = broadcast.user_activity === getCurrentUserId(state);
    return isMine && !isSeenHere
      ? [followReading(channel_id), () => clearChannelNotifications(channel_id)]
      : [];
  },
  [WebsocketEvents.CHANNEL_MEMBER_UPDATED]: (event, state) => [
    { type: ChannelTypes.RECEIVED_MY_CHANNEL_MEMBER, data: read(event, "channelMember") },
    // Muted channels count for nothing, and the server may not know yet what has just been read.
    addUpTeam(getCurrentTeamId(state)),
    readCurrentChannel(),
  ],
  [WebsocketEvents.USER_ADDED]: receiveUserAdded,
  [WebsocketEvents.USER_REMOVED]: receiveUserRemoved,

  [WebsocketEvents.ADDED_TO_TEAM]: receiveAddedToTeam,
  [WebsocketEvents.LEAVE_TEAM]: ({ data: { user_id, team_id = "" } }, state) =>
    user_id === getCurrentUserId(state) ? [loseTeam(team_id)] : [],
  [WebsocketEvents.UPDATE_TEAM]: (event) => [{ type: TeamTypes.UPDATED_TEAM, data: read(event, "team") }],

  [WebsocketEvents.USER_UPDATED]: receiveUser,
  [WebsocketEvents.STATUS_CHANGED]: receiveStatus,
  [WebsocketEvents.MEMBER_STATUS_CHANGES]: receiveStatus,
  [WebsocketEvents.TYPING]: receiveTyping,
  [WebsocketEvents.ROLE_ADDED]: (event) => [{ type: RoleTypes.RECEIVED_ROLE, data: read(event, "role") }],
  [WebsocketEvents.ROLE_UPDATED]: (event) => [{ type: RoleTypes.RECEIVED_ROLE, data: read(event, "role") }],
  [WebsocketEvents.ROLE_REMOVED]: (event) => [{ type: RoleTypes.ROLE_DELETED, data: read(event, "role") }],

  [WebsocketEvents.PREFERENCE_CHANGED]: (event, state) =>
    receivePreferences(state, [read(event, "preference")]),
  [WebsocketEvents.PREFERENCES_CHANGED]: (event, state) =>
    receivePreferences(state, read(event, "preferences")),
  [WebsocketEvents.PREFERENCES_DELETED]: (event) => [
    { type: PreferenceTypes.DELETED_PREFERENCES, data: read(event, "preferences") },
  ],

  [WebsocketEvents.HELLO]: receiveGreeting,
  [WebsocketEvents.CONFIG_CHANGED]: ({ data: { config } }) =>
    config
      ? [emit(General.CONFIG_CHANGED, config), { type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data: config }]
      : [],
  [WebsocketEvents.PLUGIN_STATUSES_CHANGED]: ({ data, plugin_statuses }) => [
    { type: AdminTypes.RECEIVED_PLUGIN_STATUSES, data: data.plugin_statuses ?? plugin_statuses },
  ],
  [WebsocketEvents.OPEN_DIALOG]: (event) => [
    { type: IntegrationTypes.RECEIVED_DIALOG, data: read(event, "dialog") },
  ],

  [WebsocketEvents.OUTSIDE_MODE_CHANGED]: receiveOutsideMode,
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
    try {
      const handler = Object.hasOwn(handlers, event.event) ? handlers[event.event] : undefined;
      const steps = handler?.(event, getState()) ?? [];
      await Promise.all(
        steps.map((step): unknown => (typeof step === "function" ? dispatch(step) : dispatch(step))),
      );
    } catch (error) {
      dispatch(logError(toError(error)));
    }
  };
}
