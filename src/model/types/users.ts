import type {
  AccountSettingRecord,
  CallHistoryRecord,
  CallLogState,
  CallRecordingRecord,
  VoiceMailRecord,
} from "@/model/types/vendor";

export type Flag = "true" | "false";

export interface UserTimezone {
  useAutomaticTimezone: Flag;
  automaticTimezone: string;
  manualTimezone: string;
}

export interface UserNotifyProps {
  channel: Flag;
  comments: "any" | "root" | "never";
  desktop: "all" | "mention" | "none";
  desktop_sound: Flag;
  desktop_duration: string;
  email: Flag;
  first_name: Flag;
  /** Words that count as mentions, separated by commas. */
  mention_keys: string;
  push: "all" | "mention" | "none";
  /** The least present status at which pushes are sent. */
  push_status: "online" | "away" | "offline";
  auto_responder_active?: Flag;
  auto_responder_message?: string;
  /** Whose they are; sent along with each change. */
  user_id?: string;
}

/** A user as the server sends them. Times are milliseconds since the epoch. */
export interface UserRecord {
  id: string;
  username: string;
  email: string;
  nickname: string;
  first_name: string;
  last_name: string;
  position: string;
  /** Role names separated by blanks. */
  roles: string;
  /** Absent for somebody who has chosen none. */
  locale?: string;
  timezone?: UserTimezone;
  /** Other users come without their notification choices. */
  notify_props?: Partial<UserNotifyProps>;
  /** Empty for a password login. */
  auth_service: string;
  is_bot?: boolean;
  mfa_active?: boolean;
  create_at: number;
  update_at: number;
  delete_at: number;
  last_picture_update?: number;
  last_password_update_at?: number;
  terms_of_service_id?: string;
  terms_of_service_create_at?: number;
}

export type UserStatus = "online" | "away" | "dnd" | "offline" | "ooo";

export interface StatusRecord {
  user_id: string;
  status: UserStatus;
}

export interface SessionRecord {
  id: string;
  device_id: string;
  expires_at: number;
  [field: string]: unknown;
}

export interface AuditRecord {
  id: string;
  [field: string]: unknown;
}

export interface UserAccessTokenRecord {
  id: string;
  user_id: string;
  is_active: boolean;
  token?: string;
  [field: string]: unknown;
}

export interface TermsOfServiceRecord {
  id: string;
  text: string;
  create_at: number;
}

/** User ids by the id of their team or channel. */
type UserIdSets = Record<string, ReadonlySet<string>>;

export interface UsersState {
  currentUserId: string;
  profiles: Record<string, UserRecord>;
  profilesInTeam: UserIdSets;
  profilesNotInTeam: UserIdSets;
  profilesWithoutTeam: ReadonlySet<string>;
  profilesInChannel: UserIdSets;
  profilesNotInChannel: UserIdSets;
  statuses: Record<string, UserStatus>;
  mySessions: SessionRecord[];
  myAudits: AuditRecord[];
  myUserAccessTokens: Record<string, UserAccessTokenRecord>;
  stats: Record<string, unknown>;
  /** The telephony records are empty lists until their first load. */
  callHistory: CallLogState<CallHistoryRecord> | never[];
  callRecording: CallLogState<CallRecordingRecord> | never[];
  voiceMail: VoiceMailRecord[];
  accountSetting: AccountSettingRecord | never[];
}

export type Profiles = Readonly<Record<string, UserRecord>>;
