import type { AdminState, AlertsState, JobsState } from "@/state/types/admin";
import type { ChannelsState } from "@/state/types/channels";
import type { AppInfoState, DeviceState, WebsocketState } from "@/state/types/device";
import type { EmojisState, GifsState, TypingState } from "@/state/types/emojis";
import type { ErrorsState } from "@/state/types/errors";
import type { FilesState } from "@/state/types/files";
import type { GeneralState } from "@/state/types/general";
import type { IntegrationsState } from "@/state/types/integrations";
import type { OfflineState } from "@/state/types/offline";
import type { PostsState } from "@/state/types/posts";
import type { PreferencesState } from "@/state/types/preferences";
import type { RequestsState } from "@/state/types/requests";
import type { BotsState, GroupsState, RolesState, SchemesState } from "@/state/types/roles";
import type { SearchState } from "@/state/types/search";
import type { TeamsState } from "@/state/types/teams";
import type { UsersState } from "@/state/types/users";
import type {
  AppIdState,
  AppsState,
  ChatAccessRuleRecord,
  ContactSettingsRecord,
  ContactsState,
  MeetingsState,
} from "@/state/types/vendor";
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
  websocket: WebsocketState;
  app: AppInfoState;
  device: DeviceState;
  navigation: "";
  views: ViewsState;
}

export interface StoreState extends RootState {
  offline: OfflineState;
}
