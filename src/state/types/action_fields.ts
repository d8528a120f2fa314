/*
 * Describes, purely as types, what each kind of action carries besides its `type`. A few helper
 * shapes come first, then ActionFields maps every listed type to its fields, and PlainActionType
 * at the end gathers the types from the action tables that have no entry there. The handlers in
 * the reducers destructure fields by the names given here, so a renamed field has to be renamed
 * there and wherever the action is made. Everything is imported as a type, so nothing of this
 * remains at run time.
 */
import type {
  AlertRecord,
  AnalyticsRow,
  ComplianceReport,
  JobRecord,
  LdapGroupRecord,
  PluginRecord,
  PluginStatusRow,
  ServerSettings,
} from "@/model/types/admin";
import type {
  ChannelMemberRecord,
  ChannelNotifyProps,
  ChannelRecord,
  ChannelStatsRecord,
  ChannelType,
} from "@/model/types/channels";
import type { Dimension, Orientation } from "@/model/types/device";
import type { CustomEmojiRecord, GifRecord } from "@/model/types/emojis";
import type { ErrorsState, ReportedError } from "@/model/types/errors";
import type { FileInfoRecord } from "@/model/types/files";
import type { DataRetentionPolicy, ServerConfig } from "@/model/types/general";
import type {
  ChoiceOption,
  CommandPlace,
  CommandRecord,
  HookRecord,
  InteractiveDialogRecord,
  OAuthAppRecord,
} from "@/model/types/integrations";
import type { MessageKind, OpenGraphRecord, PostList, PostRecord, ReactionRecord } from "@/model/types/posts";
import type { PreferenceRecord } from "@/model/types/preferences";
import type {
  BotRecord,
  GroupChannelLink,
  GroupRecord,
  GroupTeamLink,
  RoleRecord,
  SchemeRecord,
} from "@/model/types/roles";
import type { SearchParams, SearchPostList } from "@/model/types/search";
import type { TeamMemberRecord, TeamRecord, TeamStatsRecord, TeamUnreadRecord } from "@/model/types/teams";
import type {
  AuditRecord,
  SessionRecord,
  StatusRecord,
  UserAccessTokenRecord,
  UserRecord,
} from "@/model/types/users";
import type {
  AccountSettingRecord,
  AppsPermissionMap,
  CallHistoryRecord,
  CallLogState,
  CallRecordingRecord,
  ChatAccessRuleRecord,
  ContactCommHistoryRecord,
  ContactHistoryFlags,
  ContactRecord,
  ContactSettingsRecord,
  RecordPage,
  TeamAppListRecord,
  VoiceMailRecord,
} from "@/model/types/vendor";
import type { AdminTypes } from "@/state/action_types/admin";
import type { AlertTypes } from "@/state/action_types/alerts";
import type { AppsTypes } from "@/state/action_types/apps";
import type { BotTypes } from "@/state/action_types/bots";
import type { ChannelTypes } from "@/state/action_types/channels";
import type { ChatAccessRuleTypes } from "@/state/action_types/chat_access_rules";
import type { ContactTypes } from "@/state/action_types/contacts";
import type { EmojiTypes } from "@/state/action_types/emojis";
import type { ErrorTypes } from "@/state/action_types/errors";
import type { FileTypes } from "@/state/action_types/files";
import type { GeneralTypes } from "@/state/action_types/general";
import type { GifTypes } from "@/state/action_types/gifs";
import type { GroupTypes } from "@/state/action_types/groups";
import type { IntegrationTypes } from "@/state/action_types/integrations";
import type { JobTypes } from "@/state/action_types/jobs";
import type { MeetingTypes } from "@/state/action_types/meetings";
import type { PostTypes } from "@/state/action_types/posts";
import type { PreferenceTypes } from "@/state/action_types/preferences";
import type { RoleTypes } from "@/state/action_types/roles";
import type { SchemeTypes } from "@/state/action_types/schemes";
import type { SearchTypes } from "@/state/action_types/search";
import type { TeamTypes } from "@/state/action_types/teams";
import type { UserTypes } from "@/state/action_types/users";
import type { DraftFile, DraftPlace, LastLoad, SelectedMenuAction } from "@/state/types/views";

/**
 * The usual wrapping: the content sits under `data`, and whatever an entry adds with & stands
 * beside it. Where the content may be missing, an entry uses Partial<Data<...>> instead.
 */
interface Data<T> {
  data: T;
}

/**
 * No field is required. A `data` may still come along, but its type is unknown, so code has to
 * narrow it before use.
 */
type Nothing = Partial<Data<unknown>>;

/** One user, and the team or channel that they joined or left. */
type Membership = Data<{ id: string; user_id: string }>;

/** Some users of the team or channel `id`. */
interface UserListOf extends Partial<Data<Pick<UserRecord, "id">[]>> {
  /**
   * `data` may be missing, and only the id of each user is promised, so a handler cannot count on
   * names or roles here.
   */
  id: string;
}

/**
 * In contrast to UserListOf, the users are whole records in a map, and `data` is required.
 */
interface UserMapOf extends Data<Record<string, UserRecord>> {
  id: string;
}

/**
 * Some entries below reach into this type with ["data"] to add a field inside the payload; an & on
 * the whole type would put it beside `data`.
 */
type CounterChange = Data<{ teamId?: string; channelId: string; amount: number }>;

/**
 * Only the id is certain. Three entries share this shape, and their handlers have to cope with a
 * missing type, team, user or time.
 */
type EndedChannel = Data<{
  id: string;
  type?: ChannelType;
  team_id?: string;
  user_id?: string;
  deleteAt?: number;
  viewArchivedChannels?: boolean;
}>;

/**
 * The base of the entries that bring posts of one channel. The channel id stands beside the list,
 * so even a page without posts says where it belongs.
 */
interface ChannelPage extends Data<PostList> {
  channelId: string;
}

interface ChannelMembers extends Data<ChannelMemberRecord[]> {
  /** Channels whose held membership of the current user is dropped first. */
  remove?: string[];
  /**
   * Optional just like `remove`, so the type does not guarantee that one comes with the other.
   */
  currentUserId?: string;
}

/**
 * Each entry built on this names the search text it is about, which lets results for several texts
 * be kept apart.
 */
interface GifSearch {
  searchText: string;
}

/** What each type of record carries. */
export interface ActionFields {
  // Channels
  SELECT_CHANNEL: Data<string>;
  RECEIVED_CHANNEL: Data<ChannelRecord>;
  /**
   * The team stands beside the list and may be missing; then only the channels' own fields tell
   * where they belong.
   */
  RECEIVED_CHANNELS: Data<ChannelRecord[]> & { teamId?: string };
  RECEIVED_ALL_CHANNELS: Data<ChannelRecord[]>;
  RECEIVED_CHANNEL_DELETED: EndedChannel;
  DELETE_CHANNEL_SUCCESS: EndedChannel;
  LEAVE_CHANNEL: EndedChannel;
  /**
   * Carries the one changed field and the id, not a whole channel, so a handler has to merge it
   * into the record it holds.
   */
  UPDATE_CHANNEL_HEADER: Data<{ channelId: string; header: string }>;
  UPDATE_CHANNEL_PURPOSE: Data<{ channelId: string; purpose: string }>;
  UPDATED_CHANNEL_SCHEME: Data<{ channelId: string; schemeId: string }>;
  UPDATED_CHANNEL_MEMBER_SCHEME_ROLES: Data<{
    channelId: string;
    userId: string;
    isSchemeUser: boolean;
    isSchemeAdmin: boolean;
  }>;
  RECEIVED_MY_CHANNEL_MEMBER: Data<ChannelMemberRecord>;
  RECEIVED_CHANNEL_MEMBER: Data<ChannelMemberRecord>;
  RECEIVED_MY_CHANNEL_MEMBERS: ChannelMembers;
  RECEIVED_CHANNEL_MEMBERS: ChannelMembers;
  /**
   * The two names follow different styles, `channel_id` and `notifyProps`; a handler has to use
   * them exactly like this.
   */
  RECEIVED_CHANNEL_PROPS: Data<{ channel_id: string; notifyProps: ChannelNotifyProps }>;
  RECEIVED_CHANNEL_STATS: Data<ChannelStatsRecord>;
  RECEIVED_LAST_VIEWED_AT: Data<{ channel_id: string; last_viewed_at: number }>;
  READING_UNTOLD: Data<string[]>;
  READING_TOLD: Data<string[]>;
  RECEIVED_TOTAL_CHANNEL_COUNT: Data<number>;
  /**
   * `postedAt` is part of the payload, next to the amount, and may be missing.
   */
  INCREMENT_TOTAL_MSG_COUNT: Data<CounterChange["data"] & { postedAt?: number }>;
  INCREMENT_UNREAD_MSG_COUNT: Data<CounterChange["data"] & { onlyMentions?: boolean }>;
  DECREMENT_UNREAD_MSG_COUNT: CounterChange;
  INCREMENT_UNREAD_MENTION_COUNT: CounterChange;
  DECREMENT_UNREAD_MENTION_COUNT: CounterChange;
  /**
   * This and the next entry carry a bare `id` and no `data`, unlike CHANNEL_MEMBER_ADDED and
   * CHANNEL_MEMBER_REMOVED, which name both channel and user.
   */
  ADD_CHANNEL_MEMBER_SUCCESS: { id: string };
  REMOVE_CHANNEL_MEMBER_SUCCESS: { id: string };
  CHANNEL_MEMBER_ADDED: Data<{ channel_id: string; user_id: string }>;
  CHANNEL_MEMBER_REMOVED: Data<{ channel_id: string; user_id: string }>;

  // Teams
  SELECT_TEAM: Data<string>;
  RECEIVED_TEAMS_LIST: Data<TeamRecord[]>;
  RECEIVED_SCHEME_TEAMS: Data<TeamRecord[]>;
  RECEIVED_SCHEME_CHANNELS: Data<ChannelRecord[]>;
  /**
   * The same records as in RECEIVED_TEAMS_LIST, but as a map, so the two need different handling.
   */
  RECEIVED_TEAMS: Data<Record<string, TeamRecord>>;
  CREATED_TEAM: Data<TeamRecord>;
  UPDATED_TEAM: Data<TeamRecord>;
  PATCHED_TEAM: Data<TeamRecord>;
  RECEIVED_TEAM: Data<TeamRecord>;
  /**
   * Only the id is promised, so whatever else is needed has to come from the team already held.
   */
  RECEIVED_TEAM_DELETED: Data<{ id: string }>;
  /**
   * Here even `data` may be missing, so a handler must check for it before reading the id.
   */
  LEAVE_TEAM: Partial<Data<{ id: string }>>;
  UPDATED_TEAM_SCHEME: Data<{ teamId: string; schemeId: string }>;
  RECEIVED_MY_TEAM_MEMBER: Data<TeamMemberRecord>;
  RECEIVED_MY_TEAM_MEMBERS: Data<TeamMemberRecord[]>;
  RECEIVED_MY_TEAM_UNREADS: Data<TeamUnreadRecord[]>;
  RECEIVED_MEMBER_IN_TEAM: Data<TeamMemberRecord>;
  /**
   * A missing `data` is allowed in this entry and the next, and has to be told apart from an empty
   * list.
   */
  RECEIVED_TEAM_MEMBERS: Partial<Data<TeamMemberRecord[]>>;
  RECEIVED_MEMBERS_IN_TEAM: Partial<Data<TeamMemberRecord[]>>;
  /**
   * The ids are written `team_id` and `user_id` here, but `teamId` and `userId` in
   * UPDATED_TEAM_MEMBER_SCHEME_ROLES.
   */
  REMOVE_MEMBER_FROM_TEAM: Data<{ team_id: string; user_id: string }>;
  RECEIVED_TEAM_STATS: Data<TeamStatsRecord>;
  RECEIVED_TOTAL_TEAM_COUNT: Data<number>;
  UPDATED_TEAM_MEMBER_SCHEME_ROLES: Data<{
    teamId: string;
    userId: string;
    isSchemeUser: boolean;
    isSchemeAdmin: boolean;
  }>;

  // Users
  LOGOUT_SUCCESS: Nothing;
  /**
   * Besides the user's data this decides the app's language: the locale reducer of the views takes
   * `locale` from it.
   */
  RECEIVED_ME: Data<UserRecord>;
  RECEIVED_PROFILE: Data<UserRecord>;
  RECEIVED_PROFILES_LIST: Data<UserRecord[]>;
  /**
   * A map of users, where RECEIVED_PROFILES_LIST brings an array.
   */
  RECEIVED_PROFILES: Data<Record<string, UserRecord>>;
  RECEIVED_TERMS_OF_SERVICE_STATUS: Data<{
    user_id: string;
    terms_of_service_id: string;
    terms_of_service_create_at: number;
  }>;
  /**
   * `data.id` is the team here and the channel two entries further on; the user is in
   * `data.user_id`.
   */
  RECEIVED_PROFILE_IN_TEAM: Membership;
  RECEIVED_PROFILE_NOT_IN_TEAM: Membership;
  RECEIVED_PROFILE_IN_CHANNEL: Membership;
  RECEIVED_PROFILE_NOT_IN_CHANNEL: Membership;
  RECEIVED_PROFILES_LIST_IN_TEAM: UserListOf;
  RECEIVED_PROFILES_LIST_NOT_IN_TEAM: UserListOf;
  RECEIVED_PROFILES_LIST_IN_CHANNEL: UserListOf;
  RECEIVED_PROFILES_LIST_NOT_IN_CHANNEL: UserListOf;
  RECEIVED_PROFILES_IN_TEAM: UserMapOf;
  RECEIVED_PROFILES_IN_CHANNEL: UserMapOf;
  RECEIVED_PROFILES_NOT_IN_CHANNEL: UserMapOf;
  /**
   * The map holds strings, not user records, so it cannot be merged into a map of profiles.
   */
  RECEIVED_PROFILE_WITHOUT_TEAM: Data<Record<string, string>>;
  RECEIVED_PROFILES_LIST_WITHOUT_TEAM: Data<UserRecord[]>;
  RECEIVED_STATUS: Data<StatusRecord>;
  RECEIVED_STATUSES: Data<StatusRecord[]>;
  RECEIVED_SESSIONS: Data<SessionRecord[]>;
  /**
   * The session is named by `sessionId` beside `data`, whose content is left open.
   */
  RECEIVED_REVOKED_SESSION: { sessionId: string; data?: unknown };
  REVOKE_ALL_USER_SESSIONS_SUCCESS: Data<{ isCurrentUser: boolean }>;
  RECEIVED_AUDITS: Data<AuditRecord[]>;
  RECEIVED_MY_USER_ACCESS_TOKEN: Data<UserAccessTokenRecord>;
  RECEIVED_MY_USER_ACCESS_TOKENS: Data<UserAccessTokenRecord[]>;
  /**
   * This and the next two carry a bare string instead of a record, so a handler can only find a
   * token it already holds.
   */
  REVOKED_USER_ACCESS_TOKEN: Data<string>;
  ENABLED_USER_ACCESS_TOKEN: Data<string>;
  DISABLED_USER_ACCESS_TOKEN: Data<string>;
  RECEIVED_USER_STATS: Data<Record<string, unknown>>;
  RECEIVED_USER_CALL_HISTORY: Data<CallLogState<CallHistoryRecord>> & { teamId?: string; userId?: string };
  RECEIVED_USER_CALL_RECORDING: Data<CallLogState<CallRecordingRecord>> & {
    teamId?: string;
    userId?: string;
  };
  RECEIVED_USER_VOICE_MAIL: Data<VoiceMailRecord[]>;
  /**
   * The user may be missing here, while RECEIVED_ACCOUNT_SETTING_UPDATE requires one.
   */
  RECEIVED_ACCOUNT_SETTING: Data<AccountSettingRecord> & { userId?: string };
  RECEIVED_ACCOUNT_SETTING_UPDATE: Data<AccountSettingRecord> & { userId: string };

  // Posts
  RECEIVED_NEW_POST: Data<PostRecord>;
  RECEIVED_POST: Data<PostRecord>;
  /**
   * Only `posts` is certain; the other fields of a PostList may be missing, so a handler cannot
   * rely on them.
   */
  RECEIVED_POSTS: Data<Pick<PostList, "posts"> & Partial<PostList>>;
  /**
   * `recent` is required, so whoever makes the record has to decide it one way or the other.
   */
  RECEIVED_POSTS_IN_CHANNEL: ChannelPage & { recent: boolean };
  /**
   * The post that the page borders on is called `beforePostId` here and `afterPostId` in the next
   * entry; RECEIVED_POSTS_SINCE has no such post.
   */
  RECEIVED_POSTS_BEFORE: ChannelPage & { beforePostId: string };
  RECEIVED_POSTS_AFTER: ChannelPage & { afterPostId: string };
  RECEIVED_POSTS_SINCE: ChannelPage;
  RECEIVED_POSTS_IN_THREAD: Data<Pick<PostList, "posts"> & Partial<PostList>> & { rootId: string };
  POST_DELETED: Data<PostRecord>;
  POST_REMOVED: Data<PostRecord>;
  /**
   * The thread drafts use this id as their key and open an empty draft for it if none is held.
   */
  RECEIVED_POST_SELECTED: Data<string>;
  /**
   * Without a channel id, the reducers for the number of visible posts and for the unread marker
   * leave their state alone.
   */
  RECEIVED_FOCUSED_POST: Data<string> & { channelId?: string };
  RECEIVED_REACTION: Data<ReactionRecord>;
  /**
   * The post id stands beside the list, so an empty list still tells whose reactions it describes.
   */
  RECEIVED_REACTIONS: Data<ReactionRecord[]> & { postId: string };
  /**
   * These three fields are enough to pick out one reaction; a full ReactionRecord fits as well.
   */
  REACTION_DELETED: Data<Pick<ReactionRecord, "user_id" | "post_id" | "emoji_name">>;
  RECEIVED_OPEN_GRAPH_METADATA: Data<OpenGraphRecord> & { url: string };
  ADD_MESSAGE_INTO_HISTORY: Data<string>;
  /**
   * The kind is the only thing carried; the position itself has to come from the held history.
   */
  RESET_HISTORY_INDEX: Data<MessageKind>;
  MOVE_HISTORY_INDEX_BACK: Data<MessageKind>;
  MOVE_HISTORY_INDEX_FORWARD: Data<MessageKind>;

  // Files. An upload belongs to a draft, a loaded file to a post.
  RECEIVED_UPLOAD_FILES: Data<FileInfoRecord[]> & DraftPlace;
  /**
   * Here `clientIds` really are ids. Files with these ids are marked as failed unless they already
   * have the server's id.
   */
  UPLOAD_FILES_FAILURE: DraftPlace & { clientIds: string[]; error?: unknown };
  /**
   * The files belong to the named post even if the list is empty.
   */
  RECEIVED_FILES_FOR_POST: Data<FileInfoRecord[]> & { postId: string };
  RECEIVED_FILE_PUBLIC_LINK: Data<{ link: string }>;

  // Preferences. A record that only confirms a change carries no list, and a list may have gaps.
  RECEIVED_ALL_PREFERENCES: Partial<Data<(PreferenceRecord | undefined)[]>>;
  RECEIVED_PREFERENCES: Partial<Data<(PreferenceRecord | undefined)[]>>;
  /**
   * Category and name are enough to find a preference, so no value is carried.
   */
  DELETED_PREFERENCES: Partial<Data<(Pick<PreferenceRecord, "category" | "name"> | undefined)[]>>;

  // General
  RECEIVED_APP_STATE: Data<boolean>;
  /**
   * The url may be missing, so a handler has to decide what an absent one means.
   */
  RECEIVED_APP_CREDENTIALS: Data<{ url?: string }>;
  CLIENT_CONFIG_RECEIVED: Data<ServerConfig>;
  RECEIVED_DATA_RETENTION_POLICY: Data<DataRetentionPolicy>;
  RECEIVED_APP_DEVICE_TOKEN: Data<string>;
  RECEIVED_SERVER_VERSION: Data<string>;
  SUPPORTED_TIMEZONES_RECEIVED: Data<string[]>;
  REDIRECT_LOCATION_SUCCESS: Data<{ url: string; location: string }>;
  /**
   * The error may sit inside `data` or beside it, and both are optional.
   */
  REDIRECT_LOCATION_FAILURE: Data<{ url: string; error?: unknown }> & { error?: unknown };
  /**
   * The time counts only if the state was not connected yet; a second success in a row changes
   * nothing.
   */
  WEBSOCKET_SUCCESS: { timestamp: number };
  /** The error counts the failed attempts in a row. */
  WEBSOCKET_FAILURE: { timestamp: number; error: number };
  WEBSOCKET_CLOSED: { timestamp: number };
  /**
   * There is no `data`; `until` goes straight into peopleKnownUntil.
   */
  PEOPLE_KNOWN: { until: number };

  // Error log
  LOG_ERROR: { displayable: boolean; error?: ReportedError | null; data?: unknown };
  /**
   * An error is named by its place in the list, so the index is good only as long as that list has
   * not changed.
   */
  DISMISS_ERROR: { index: number; data?: unknown };
  RESTORE_ERRORS: Data<ErrorsState>;

  // Search
  SEARCH_POSTS_REQUEST: { isGettingMore?: boolean };
  RECEIVED_SEARCH_POSTS: Data<SearchPostList> & { isGettingMore?: boolean };
  RECEIVED_SEARCH_FLAGGED_POSTS: Data<PostList>;
  /**
   * The posts are nested one level deeper, under `data.pinned`, because the channel id shares the
   * payload.
   */
  RECEIVED_SEARCH_PINNED_POSTS: Data<{ channelId: string; pinned: PostList }>;
  REMOVE_SEARCH_PINNED_POSTS: Data<{ channelId: string }>;
  RECEIVED_SEARCH_TERM: Data<{ teamId: string; params: SearchParams; isEnd: boolean }>;
  REMOVE_SEARCH_TERM: Data<{ teamId: string; terms: string }>;

  // Typing: `id` is the channel id followed directly by the thread's root post id, if any
  typing: Data<{ id: string; userId: string; now: number }>;
  /**
   * The same fields as for `typing`, so an entry made by one can be found by the other. The time
   * comes with the record, so a reducer needs no clock.
   */
  stop_typing: Data<{ id: string; userId: string; now: number }>;

  // Emojis and GIFs
  RECEIVED_CUSTOM_EMOJI: Data<CustomEmojiRecord>;
  RECEIVED_CUSTOM_EMOJIS: Partial<Data<CustomEmojiRecord[]>>;
  /**
   * The id alone is carried, whereas CUSTOM_EMOJI_DOES_NOT_EXIST below carries a bare string
   * without an object around it.
   */
  DELETED_CUSTOM_EMOJI: Data<{ id: string }>;
  CUSTOM_EMOJI_DOES_NOT_EXIST: Data<string>;
  SAVE_APP_PROPS: { props: Record<string, unknown> };
  /**
   * Each tag brings its own list of GIFs, and one cursor is given for the whole answer rather than
   * one per tag.
   */
  CATEGORIES_LIST_RECEIVED: { cursor: string; tags: { tag: string; gfycats: GifRecord[] }[] };
  SELECT_SEARCH_TEXT: GifSearch;
  UPDATE_SEARCH_TEXT: GifSearch;
  INVALIDATE_SEARCH_TEXT: GifSearch;
  REQUEST_SEARCH: GifSearch;
  /**
   * The counts stand beside the GIFs as values of their own, so they need not equal the length of
   * the list.
   */
  RECEIVE_SEARCH: GifSearch & {
    gfycats: GifRecord[];
    count: number;
    found: number;
    start: number;
    currentPage: number;
    cursor: string;
  };
  /**
   * Has neither counts nor a page, so a handler shared with RECEIVE_SEARCH could not read those
   * fields.
   */
  RECEIVE_CATEGORY_SEARCH: GifSearch & { gfycats: GifRecord[]; cursor: string };
  RECEIVE_SEARCH_END: GifSearch;
  SEARCH_FAILURE: GifSearch;
  SAVE_SEARCH_BAR_TEXT: { searchBarText: string };
  SAVE_SEARCH_SCROLL_POSITION: { scrollPosition: number };
  SAVE_SEARCH_PRIOR_LOCATION: { priorLocation: string };
  CACHE_GIFS: { gifs: GifRecord[] };
  /**
   * The payload is open, so its values have to be checked before use.
   */
  CACHE_REQUEST: { payload: Record<string, unknown> };

  // Roles, schemes, groups and bots
  RECEIVED_ROLES: Partial<Data<RoleRecord[]>>;
  RECEIVED_ROLE: Partial<Data<RoleRecord>>;
  /**
   * Carries the role record itself instead of only an id, and may lack it altogether.
   */
  ROLE_DELETED: Partial<Data<RoleRecord>>;
  SET_PENDING_ROLES: Data<string[]>;
  CREATED_SCHEME: Data<SchemeRecord>;
  PATCHED_SCHEME: Data<SchemeRecord>;
  RECEIVED_SCHEME: Data<SchemeRecord>;
  RECEIVED_SCHEMES: Data<SchemeRecord[]>;
  /**
   * Deleting needs only the id, and it is called `schemeId`, not `id`.
   */
  DELETED_SCHEME: Data<{ schemeId: string }>;
  RECEIVED_GROUP: Partial<Data<GroupRecord>>;
  /**
   * The group is named beside the links, so an empty list still says which group has none.
   */
  RECEIVED_GROUP_TEAMS: Data<GroupTeamLink[]> & { group_id: string };
  RECEIVED_GROUP_CHANNELS: Data<GroupChannelLink[]> & { group_id: string };
  RECEIVED_GROUP_MEMBERS: Data<{ members: UserRecord[]; total_member_count: number }> & { group_id: string };
  LINKED_GROUP_TEAM: Data<GroupTeamLink>;
  LINKED_GROUP_CHANNEL: Data<GroupChannelLink>;
  /**
   * Linking brings a whole link, but unlinking only these two ids. For a team and for a channel
   * alike, the linked side is called `syncable_id`.
   */
  UNLINKED_GROUP_TEAM: Data<{ group_id: string; syncable_id: string }>;
  UNLINKED_GROUP_CHANNEL: Data<{ group_id: string; syncable_id: string }>;
  RECEIVED_BOT_ACCOUNTS: Data<BotRecord[]>;
  RECEIVED_BOT_ACCOUNT: Data<BotRecord>;

  // The vendor's services
  RECEIVED_APPS_PERMISSION: Data<AppsPermissionMap>;
  RECEIVED_TEAM_USERS_APPS_PERMISSION: Data<Record<string, unknown>>;
  RECEIVED_MY_TEAM_APPLIST: Data<TeamAppListRecord[]>;
  /**
   * The ids may be numbers or strings, so a strict comparison needs both sides brought to one form
   * first.
   */
  RECEIVED_APP_ID: Data<(string | number)[]>;
  RECEIVED_CONTACT_SETTINGS: Data<ContactSettingsRecord>;
  RECEIVED_CONTACTS_LIST: Data<RecordPage<ContactRecord>>;
  RECEIVED_ADD_CONTACT: Data<ContactRecord>;
  RECEIVED_UPDATE_CONTACT: Data<ContactRecord>;
  RECEIVED_UPLOAD_CONTACT_AVATAR: Data<ContactRecord>;
  /**
   * The id is optional and stands beside `data`, unlike in the other contact records around it.
   */
  RECEIVED_DELETE_CONTACT: { id?: string; data?: unknown };
  RECEIVED_CONTACT_DETAILS: Data<Record<string, unknown>>;
  RECEIVED_CONTACT_COMM_HISTORY_SETTING: Data<ContactHistoryFlags>;
  RECEIVED_CONTACT_COMM_HISTORY: Data<RecordPage<ContactCommHistoryRecord>>;
  RECEIVED_SHARED_CONTACTS: Data<ContactRecord[]>;
  RECEIVED_EXTERNAL_CONTACTS_LIST: Data<RecordPage<UserRecord>>;
  GET_CHAT_ACCESS_RULES_RECEIVED: Data<RecordPage<ChatAccessRuleRecord>>;
  GET_CHAT_ACCESS_RULES_MEMBERS_RECEIVED: Data<UserRecord[]>;
  RECEIVED_CHAT_ACCESS_RULES_LIST: Data<ChatAccessRuleRecord[]>;
  /** A save is answered with a mere status instead of a list. */
  UPDATE_CHAT_ACCESS_RULES_RECEIVED: Data<ChatAccessRuleRecord[] | { status: string }>;
  /**
   * Changes a single value for one outside user; the rest of the held rule has to be kept by
   * whoever applies it.
   */
  UPDATE_CHAT_ACCESS_RULE_PRESENCE_RECEIVED: Data<{ outside_user_id: string; presence: number }>;
  /**
   * The rule may arrive as a string or as a number, so a strict comparison with a number can fail.
   */
  UPDATE_CHAT_ACCESS_RULE_CHAT_RECEIVED: Data<{ outside_user_id: string; rule: string | number }>;
  /**
   * The person is called `otherUser` here but `outside_user_id` in the two entries above. Only the
   * mode and the three fields of the temporary rule come along.
   */
  OUTSIDE_MODE_CHANGE: Data<
    { otherUser: string } & Pick<ChatAccessRuleRecord, "mode" | "tempstart" | "temptype" | "tempquantity">
  >;
  /**
   * For this and the next two entries, the type promises nothing about the values, so each has to
   * be narrowed before use.
   */
  RECEIVED_MEETINGS_TOKEN: Data<Record<string, unknown>>;
  RECEIVED_MEETINGS_STATUS: Data<Record<string, unknown>>;
  RECEIVED_MEETINGS_HISTORY: Data<Record<string, unknown>>;

  // Integrations
  RECEIVED_INCOMING_HOOK: Data<HookRecord>;
  RECEIVED_INCOMING_HOOKS: Data<HookRecord[]>;
  DELETED_INCOMING_HOOK: Data<{ id: string }>;
  RECEIVED_OUTGOING_HOOK: Data<HookRecord>;
  RECEIVED_OUTGOING_HOOKS: Data<HookRecord[]>;
  DELETED_OUTGOING_HOOK: Data<{ id: string }>;
  RECEIVED_COMMANDS: Data<CommandRecord[]>;
  RECEIVED_CUSTOM_TEAM_COMMANDS: Data<CommandRecord[]>;
  RECEIVED_COMMAND: Data<CommandRecord>;
  /**
   * Only the id and the new token are carried, so the token has to be merged into the command
   * already held.
   */
  RECEIVED_COMMAND_TOKEN: Data<{ id: string; token: string }>;
  DELETED_COMMAND: Data<{ id: string }>;
  RECEIVED_OAUTH_APPS: Data<OAuthAppRecord[]>;
  RECEIVED_OAUTH_APP: Data<OAuthAppRecord>;
  DELETED_OAUTH_APP: Data<{ id: string }>;
  /**
   * The place stands beside the trigger id, so the two have to be stored together by the handler
   * if both are needed later.
   */
  RECEIVED_DIALOG_TRIGGER_ID: Data<string> & { place: CommandPlace };
  RECEIVED_DIALOG: Data<InteractiveDialogRecord>;

  // Server administration
  RECEIVED_LOGS: Data<unknown[]>;
  RECEIVED_CONFIG: Data<ServerSettings>;
  RECEIVED_ENVIRONMENT_CONFIG: Data<Record<string, unknown>>;
  RECEIVED_COMPLIANCE_REPORT: Data<ComplianceReport>;
  RECEIVED_COMPLIANCE_REPORTS: Data<ComplianceReport[]>;
  RECEIVED_CLUSTER_STATUS: Data<unknown[]>;
  RECEIVED_SAML_CERT_STATUS: Data<Record<string, unknown>>;
  /**
   * The rows do not say which statistic they belong to by type; `name` does, and for a single team
   * `teamId` is added in the next entry.
   */
  RECEIVED_SYSTEM_ANALYTICS: Data<AnalyticsRow[]> & { name: string };
  RECEIVED_TEAM_ANALYTICS: Data<AnalyticsRow[]> & { name: string; teamId: string };
  RECEIVED_USER_ACCESS_TOKEN: Data<UserAccessTokenRecord>;
  RECEIVED_USER_ACCESS_TOKENS: Data<UserAccessTokenRecord[]>;
  RECEIVED_USER_ACCESS_TOKENS_FOR_USER: Data<UserAccessTokenRecord[]> & { userId: string };
  /**
   * Both lists come in one record, so whether a plugin is active follows from the list it is in.
   */
  RECEIVED_PLUGINS: Data<{ active: PluginRecord[]; inactive: PluginRecord[] }>;
  RECEIVED_PLUGIN_STATUSES: Partial<Data<PluginStatusRow[]>>;
  REMOVED_PLUGIN: Data<string>;
  ENABLED_PLUGIN: Data<string>;
  DISABLED_PLUGIN: Data<string>;
  ENABLE_PLUGIN_REQUEST: Data<string>;
  DISABLE_PLUGIN_REQUEST: Data<string>;
  RECEIVED_LDAP_GROUPS: Data<{ groups: LdapGroupRecord[]; count: number }>;
  LINKED_LDAP_GROUP: Data<LdapGroupRecord>;
  UNLINKED_LDAP_GROUP: Data<string>;
  /**
   * The group is still named when linking fails, so the failure can be shown at the right one; the
   * error itself may be missing.
   */
  LINK_LDAP_GROUP_FAILURE: Data<string> & { error?: unknown };
  UNLINK_LDAP_GROUP_FAILURE: Data<string> & { error?: unknown };
  PUSH_ALERT: Data<AlertRecord>;
  RECEIVED_JOB: Data<JobRecord>;
  RECEIVED_JOBS: Data<JobRecord[]>;
  RECEIVED_JOBS_BY_TYPE: Data<JobRecord[]>;

  // The device
  CONNECTION_CHANGED: Data<boolean>;
  DEVICE_DIMENSIONS_CHANGED: Data<Dimension>;
  DEVICE_TYPE_CHANGED: Data<boolean>;
  DEVICE_ORIENTATION_CHANGED: Data<Orientation>;
  STATUSBAR_HEIGHT_CHANGED: Data<number>;

  // Sign-in and app data on screen
  SERVER_URL_CHANGED: { serverUrl: string };
  /**
   * Carries the text as typed; the reducer trims it before storing.
   */
  LOGIN_ID_CHANGED: { loginId: string };
  PASSWORD_CHANGED: { password: string };
  SET_DEEP_LINK_URL: { url: string };
  /**
   * Needs no content, because the reducer takes the time itself.
   */
  SET_LAST_UPGRADE_CHECK: Nothing;
  EXTENSION_SELECTED_TEAM_ID: Data<string>;
  SET_PROFILE_IMAGE_URI: { imageUri: string };
  /** Carries the whole state; nothing but the keeping of old messages acts on it. */
  DATA_CLEANUP: { payload: unknown };

  // Drafts
  POST_DRAFT_CHANGED: { channelId: string; draft: string };
  COMMENT_DRAFT_CHANGED: { rootId: string; draft: string };
  /**
   * Unlike the two entries above it has no key: there is one search text for the whole app.
   */
  SEARCH_DRAFT_CHANGED: { text: string };
  COMMENT_DRAFT_SELECTION_CHANGED: { rootId: string; cursorPosition: number };
  /**
   * Replaces text and files together, and the reducer sets the cursor to 0.
   */
  SET_POST_DRAFT: { channelId: string; draft: string; files: DraftFile[] };
  SET_COMMENT_DRAFT: { rootId: string; draft: string; files: DraftFile[] };
  /** Here `clientIds` holds whole files, not ids. */
  SET_TEMP_UPLOAD_FILES_FOR_POST_DRAFT: DraftPlace & { clientIds: DraftFile[] };
  /**
   * A single id, which the reducer wraps in a list to mark the file as loading again.
   */
  RETRY_UPLOAD_FILE_FOR_POST: DraftPlace & { clientId: string };
  /**
   * The place is all that is needed: with a root id the thread's draft is cleared, without one the
   * channel's.
   */
  CLEAR_FILES_FOR_POST_DRAFT: DraftPlace;
  CLEAR_FAILED_FILES_FOR_POST_DRAFT: DraftPlace;
  REMOVE_FILE_FROM_POST_DRAFT: DraftPlace & { clientId: string };
  /**
   * No id is needed, since the end of the held list is meant; an empty list stays as it is.
   */
  REMOVE_LAST_FILE_FROM_POST_DRAFT: DraftPlace;

  // The channel on screen
  SET_CHANNEL_LOADER: { loading: boolean };
  SET_CHANNEL_REFRESHING: { loading: boolean };
  SET_CHANNEL_RETRY_FAILED: { failed: boolean };
  SET_LAST_CHANNEL_FOR_TEAM: { teamId: string; channelId: string };
  /**
   * The ids are inside `data`, while SET_LAST_CHANNEL_FOR_TEAM carries them directly.
   */
  REMOVE_LAST_CHANNEL_FOR_TEAM: Data<{ teamId: string; channelId: string }>;
  /**
   * Both records are optional: the view time needs only the member, but the unread marker needs
   * the channel as well.
   */
  SELECT_CHANNEL_WITH_MEMBER: Data<string> & { channel?: ChannelRecord; member?: ChannelMemberRecord };
  SET_INITIAL_POST_VISIBILITY: Data<string>;
  /**
   * The amount is added to the number of posts shown so far, and `data` is the channel's id.
   */
  INCREASE_POST_VISIBILITY: Data<string> & { amount: number };
  LOADING_POSTS: Data<boolean> & { channelId: string };
  SEEN_UNTIL: { channelId: string; time: number };
  FOUND_FIRST_POST: { channelId: string; postId: string };
  /**
   * The fields of LastLoad lie flat beside the channel id; the reducer stores `time` and
   * `connectedAt` together, so they describe the same load.
   */
  RECEIVED_POSTS_FOR_CHANNEL_AT_TIME: { channelId: string } & LastLoad;
  THREAD_LOADED: { rootId: string; connectedAt: number };

  // Emoji picker, banner and message menus
  ADD_RECENT_EMOJI: { emoji: string };
  INCREMENT_EMOJI_PICKER_PAGE: Nothing;
  ANNOUNCEMENT_BANNER: Data<string>;
  SELECTED_ACTION_MENU: Data<SelectedMenuAction>;
  /**
   * The choices are merged into those held for the post, so a record may carry just the menu that
   * changed.
   */
  SUBMIT_ATTACHMENT_MENU_ACTION: Data<Record<string, ChoiceOption>> & { postId: string };

  // The saved state
  "persist/REHYDRATE": { payload?: Record<string, unknown>; error?: unknown };
  store_hydation_complete: Nothing;
  offline_store_reset: Nothing;
  offline_store_purge: Nothing;

  // The queue of unsent changes
  "Offline/STATUS_CHANGED": { payload: { online: boolean } };
  "Offline/SCHEDULE_RETRY": { payload: { delay: number } };
  "Offline/COMPLETE_RETRY": { payload: number };
  "Offline/SEND": Nothing;
  "Offline/BUSY": { payload: { busy: boolean } };
  "@@OFFLINE_ACTION_COMPLETE": Nothing;
  /** Confirms a change that needs no further record. */
  do_nothing: Nothing;
}

/**
 * keyof can also yield numbers and symbols; only the string keys are kept, as action types are
 * strings.
 */
type NameIn<Table> = Extract<keyof Table, string>;

/**
 * Collects the keys of the tables, not their values, so an action type counts under the name it
 * has in its table. The table of view actions is not in this union, so a view action without an
 * entry in ActionFields would not turn up in PlainActionType.
 */
type TableActionType =
  | NameIn<typeof AdminTypes>
  | NameIn<typeof AlertTypes>
  | NameIn<typeof AppsTypes>
  | NameIn<typeof BotTypes>
  | NameIn<typeof ChannelTypes>
  | NameIn<typeof ChatAccessRuleTypes>
  | NameIn<typeof ContactTypes>
  | NameIn<typeof EmojiTypes>
  | NameIn<typeof ErrorTypes>
  | NameIn<typeof FileTypes>
  | NameIn<typeof GeneralTypes>
  | NameIn<typeof GifTypes>
  | NameIn<typeof GroupTypes>
  | NameIn<typeof IntegrationTypes>
  | NameIn<typeof JobTypes>
  | NameIn<typeof MeetingTypes>
  | NameIn<typeof PostTypes>
  | NameIn<typeof PreferenceTypes>
  | NameIn<typeof RoleTypes>
  | NameIn<typeof SchemeTypes>
  | NameIn<typeof SearchTypes>
  | NameIn<typeof TeamTypes>
  | NameIn<typeof UserTypes>;

/**
 * What remains are the types listed in a table but without fields of their own. SELECT_CHANNEL has
 * an entry above and is therefore left out; a type that gets an entry later leaves this union by
 * itself.
 */
export type PlainActionType = Exclude<TableActionType, keyof ActionFields>;
