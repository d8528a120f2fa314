import type { UserRecord } from "@/model/types/users";

type AppName =
  | "call_center_console"
  | "call_recording"
  | "chat"
  | "contacts"
  | "meeting"
  | "phone"
  | "presence"
  | "voice_mail"
  | "company_directory";

export type EnabledFlag = boolean | number;

export type AppsPermissionMap = Partial<Record<AppName, EnabledFlag>>;

/** The apps of one team; `contacts` is truthy when the address book is among them. */
export interface TeamAppListRecord {
  team_id: string;
  contacts?: EnabledFlag;
  [app: string]: unknown;
}

export interface AppsState {
  appsPermission: AppsPermissionMap;
  teamUsersAppPermission: Record<string, unknown>;
  teams: Record<string, TeamAppListRecord>;
}

export interface AppIdState {
  appId: (string | number)[];
}

export interface ContactSettingsRecord {
  user_id: string;
  sort_by: "first_name" | "last_name";
  /** 1 when the list is grouped by organization. */
  group_by_organization: number;
  phone_number_priority?: unknown;
}

export interface ContactRecord {
  id: string;
  /** The server leaves out what nobody has filled in. */
  first_name?: string | null;
  last_name?: string | null;
  organization?: string | null;
  delete_at: number;
  [field: string]: unknown;
}

export interface ContactCommHistoryRecord {
  id: string;
  [field: string]: unknown;
}

export interface ContactHistoryFlags {
  show_chats?: EnabledFlag;
  show_calls?: EnabledFlag;
  show_voicemails?: EnabledFlag;
  show_call_recordings?: EnabledFlag;
  show_meetings?: EnabledFlag;
}

export interface ContactDetails extends ContactHistoryFlags {
  [field: string]: unknown;
}

export interface ContactsState {
  contactList: Record<string, ContactRecord>;
  contactDetails: ContactDetails;
  contactCommHistory: Record<string, ContactCommHistoryRecord>;
  contactShared: Record<string, ContactRecord>;
  outsideContacts: UserRecord[];
}

/** A page of records; a truthy `new_data` marks a first page, which replaces what is held. */
export interface RecordPage<T> {
  records: T[];
  new_data?: EnabledFlag;
}

/** An entry made from a live event holds only what the event told. */
export interface ChatAccessRuleRecord {
  /** Absent while only a change of the rule is known. */
  id?: string;
  outside_user_id?: string;
  rule?: string | number;
  /** 1 when the current user shares their presence. */
  presence?: number;
  mode?: number;
  temp_start?: number;
  temp_type?: number | string;
  temp_quantity?: number;
  /** The three fields above as they were at the last change of mode. */
  tempstart?: number;
  temptype?: number | string;
  tempquantity?: number;
}

export interface MeetingsState {
  meetingsToken: Record<string, unknown>;
  meetingsStatus: Record<string, unknown>;
  meetingsHistory: Record<string, unknown>;
}

/** A paged list of calls. */
export interface CallLogState<Entry> {
  page: number;
  /** The query of each page, by its number. */
  page_list: Record<string, string>;
  records: { page: number; records: Entry[] }[];
  /** 1 when the next load must ask the server again. */
  invalidate: 0 | 1;
  queryString?: string;
  missed_inbound_count?: number;
  [field: string]: unknown;
}

export interface CallHistoryRecord {
  id: string;
  datetime: number;
  /** "missed inbound" marks a missed incoming call. */
  direction: string;
  callee_id_number?: string;
  caller_id_number?: string;
  caller_id_name?: string;
  contacts?: string[];
  contact_ids?: string[];
  assigned_contact_id?: string;
}

export interface CallRecordingRecord extends CallHistoryRecord {
  device_user_id: string;
  can_view?: boolean;
  can_lock?: boolean;
  can_delete?: boolean;
  locked?: boolean;
  update_at?: number;
  viewed?: boolean;
  playing?: boolean;
  added_event?: number;
}

export interface VoiceMailRecord {
  id: string;
  status: string;
  contacts?: string[];
  contact_ids?: string[];
  assigned_contact_id?: string;
  [field: string]: unknown;
}

/** The notification choices in the server's own wording. */
export interface AccountSettingRecord {
  desktop_notifications: string;
  desktop_sound: string;
  desktop_notification_duration: string;
  mobile_push_notifications_send: string;
  mobile_push_notifications_trigger: string;
  [field: string]: unknown;
}
