/*
 * Joins the separately declared slices into the type of one state tree; it is types only, so
 * nothing here runs. What comes from the server is grouped under `entities`, beside the request
 * statuses, the errors and what the screens show. `StoreState` puts the queue of unsent changes on
 * top, and it is what an operation reads through `GetState`.
 */
import type { AdminState, AlertsState, JobsState } from "@/model/types/admin";
import type { ChannelsState } from "@/model/types/channels";
import type { AppInfoState, DeviceState, WebsocketState } from "@/model/types/device";
import type { EmojisState, GifsState, TypingState } from "@/model/types/emojis";
import type { ErrorsState } from "@/model/types/errors";
import type { FilesState } from "@/model/types/files";
import type { GeneralState } from "@/model/types/general";
import type { IntegrationsState } from "@/model/types/integrations";
import type { PostsState } from "@/model/types/posts";
import type { PreferencesState } from "@/model/types/preferences";
import type { BotsState, GroupsState, RolesState, SchemesState } from "@/model/types/roles";
import type { SearchState } from "@/model/types/search";
import type { TeamsState } from "@/model/types/teams";
import type { UsersState } from "@/model/types/users";
import type {
  AppIdState,
  AppsState,
  ChatAccessRuleRecord,
  ContactSettingsRecord,
  ContactsState,
  MeetingsState,
} from "@/model/types/vendor";
import type { OfflineState } from "@/state/types/offline";
import type { RequestsState } from "@/state/types/requests";
import type { ViewsState } from "@/state/types/views";

/** The server's records, by id. */
export interface EntitiesState {
  general: GeneralState;
  users: UsersState;
  teams: TeamsState;
  channels: ChannelsState;
  posts: PostsState;
  files: FilesState;
  preferences: PreferencesState;
  search: SearchState;
  typing: TypingState;
  emojis: EmojisState;
  gifs: GifsState;
  roles: RolesState;
  schemes: SchemesState;
  groups: GroupsState;
  bots: BotsState;
  apps: AppsState;
  /**
   * Not the `app` at the root of the state: `entities.app` and `app` are two slices with different
   * types.
   */
  app: AppIdState;
  /** By user id. */
  contactSettings: Record<string, ContactSettingsRecord>;
  contacts: ContactsState;
  /** By the outside user's id. */
  chataccessrules: Record<string, ChatAccessRuleRecord>;
  meetings: MeetingsState;
  integrations: IntegrationsState;
  admin: AdminState;
  alerts: AlertsState;
  jobs: JobsState;
}

/** Everything but the queue of unsent changes, which its own reducer adds. */
export interface RootState {
  entities: EntitiesState;
  errors: ErrorsState;
  requests: RequestsState;
  /**
   * Separate from `requests.general.websocket`, whose `error` is a number, not a `ReportedError`.
   */
  websocket: WebsocketState;
  app: AppInfoState;
  device: DeviceState;
  navigation: "";
  views: ViewsState;
}

/**
 * A `StoreState` can be passed wherever a `RootState` is wanted, but not the reverse, since
 * `offline` is required.
 */
export interface StoreState extends RootState {
  /**
   * Queued records have already been applied, so while `outbox` has entries the other slices can
   * be ahead of the server.
   */
  offline: OfflineState;
}
