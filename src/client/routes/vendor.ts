import { askAbout, form, get, ifSet, path, post, put, type Query, remove } from "@/client/request";
import type { UserRecord } from "@/model/types/users";
import type {
  AccountSettingRecord,
  AppsPermissionMap,
  CallHistoryRecord,
  CallRecordingRecord,
  ChatAccessRuleRecord,
  ContactCommHistoryRecord,
  ContactDetails,
  ContactHistoryFlags,
  ContactRecord,
  ContactSettingsRecord,
  EnabledFlag,
  RecordPage,
  TeamAppListRecord,
  VoiceMailRecord,
} from "@/model/types/vendor";

/** A page of calls; its further fields belong to the stored list. */
export interface CallPage<Entry> {
  page: number;
  records: Entry[];
  page_list: Record<string, string>;
  [field: string]: unknown;
}

interface CallHistoryPage extends CallPage<CallHistoryRecord> {
  /** The contacts that the records name. */
  contacts: ContactRecord[];
}

/** Goes on with `last_key`; a page without one is the last. */
interface OutsideContactsPage extends RecordPage<UserRecord> {
  last_key?: string;
}

/** The answer of the prompt that a message from outside brings up. */
export interface ChatAccessChoice {
  rule: "once" | "never" | "ignore" | "block";
  ignorefor: string;
  ignoretype: "hours" | "days";
  presence: "yes" | "no";
  otherUserId: string;
  channelId: string;
}

type ContactPatch = Partial<ContactRecord>;

const callRoute = (userId: string, teamId: string) => path`/users/${userId}/teams/${teamId}`;

/** A server that has nothing to list may write null. */
async function getPage<Page extends RecordPage<unknown>>(route: string, query?: Query): Promise<Page> {
  const page = await get<Page>(route, query);
  return { ...page, records: page.records ?? [] };
}

const getContacts = (query: Query) => getPage<RecordPage<ContactRecord>>("/users/me/contacts", query);

/** Routes that only this vendor's servers know. A `query` is empty or begins with "?". */
export const vendorRoutes = {
  getTeamUserApp: (userId: string, teamId: string) =>
    get<AppsPermissionMap>(path`/teams/${teamId}/users/${userId}/apps`, { user_id: userId, team_id: teamId }),
  getTeamUsersApp: (userId: string, teamId: string) =>
    get<Record<string, unknown>>(path`/teams/${teamId}/members/${userId}/apps`),
  getMyTeamAppList: () => get<TeamAppListRecord[]>("/users/me/teams/apps"),

  getUserCallHistory: (userId: string, teamId: string, query: string) =>
    get<CallHistoryPage>(`${callRoute(userId, teamId)}/callhistory${query}`),
  getUserDeviceName: (userId: string, teamId: string, device: string) =>
    get(callRoute(userId, teamId) + path`/device/${device}`),
  assignContactToCH: (userId: string, teamId: string, callId: string, contactId: string) =>
    put(callRoute(userId, teamId) + path`/callhistory/${callId}/assigncontact`, { contact_id: contactId }),

  getUserVoiceMail: (userId: string, teamId: string) =>
    get<VoiceMailRecord[]>(`${callRoute(userId, teamId)}/voicemails`),
  voiceMailReadUpdate: (userId: string, teamId: string) =>
    get("/users/voiceMail/readStatus", { user_id: userId, team_id: teamId }),
  voiceMailStatusUpdate: (userId: string, teamId: string, status: string, voiceMailId: string) =>
    put(path`/users/${userId}/voicemails/${voiceMailId}/status`, { status, team: teamId }),
  deleteVoiceMailById: (userId: string, teamId: string, voiceMailId: string) =>
    remove(path`/users/${userId}/voicemails/${voiceMailId}`, { team: teamId }),
  assignContactToVM: (userId: string, voiceMailId: string, contactId: string) =>
    put(path`/users/${userId}/voicemails/${voiceMailId}/assigncontact`, { contact_id: contactId }),

  getUserCallRecording: (userId: string, teamId: string, query: string) =>
    get<CallPage<CallRecordingRecord>>(`${callRoute(userId, teamId)}/callrecordings${query}`),
  callRecordingLockedStatusUpdate: (userId: string, teamId: string, recordingId: string, locked: boolean) =>
    put(path`/users/${userId}/callrecordings/${recordingId}/status`, { locked, team: teamId }),
  deleteCallRecordingById: (userId: string, teamId: string, recordingId: string) =>
    remove(path`/users/${userId}/callrecordings/${recordingId}`, { team: teamId }),
  assignContactToCR: (userId: string, recordingId: string, contactId: string) =>
    put(path`/users/${userId}/callrecordings/${recordingId}/assigncontact`, { contact_id: contactId }),

  getUserQuickCall: (userId: string, teamId: string, target: string) =>
    post(callRoute(userId, teamId) + path`/quickcall/${target}`),
  getUserPresence: (teamId: string, userId: string) => get(path`/teams/${teamId}/presence/${userId}`),
  getUserAccountSetting: (userId: string) =>
    get<AccountSettingRecord>(path`/users/${userId}/accountsettings`),
  createAccountSetting: (userId: string, settings: AccountSettingRecord) =>
    post(path`/users/${userId}/accountsettings`, settings),
  updateAccountSetting: (userId: string, settings: AccountSettingRecord) =>
    put<AccountSettingRecord>(path`/users/${userId}/accountsettings`, settings),

  getMyContacts: (groupByOrganization: string, sortBy: string, asOf?: string | number) =>
    getContacts({ group_by_org: groupByOrganization, sort_by: sortBy, asof: ifSet(asOf) }),
  getMyContactsWithSort: (groupByOrganization: string, sortBy: string) =>
    getContacts({ group_by_org: groupByOrganization, sort_by: sortBy }),
  getMyContactsWithSortSearchKey: (
    groupByOrganization: string,
    sortBy: string,
    search: string,
    lastKey: string,
  ) => getContacts({ group_by_org: groupByOrganization, sort_by: sortBy, search, last_key: lastKey }),
  getContactDetails: (contactId: string) => get<ContactDetails>(path`/users/me/contacts/${contactId}`),
  addContact: (userId: string, contact: ContactPatch) =>
    post<ContactRecord>(path`/users/${userId}/contacts`, contact),
  updateContact: (contact: ContactPatch, contactId: string) =>
    put<ContactRecord>(path`/users/me/contacts/${contactId}`, contact),
  deleteContact: (contactId: string) => remove(path`/users/me/contacts/${contactId}`),
  getContactCommHistory: (
    contactId: string,
    startDate?: string,
    endDate?: string,
    lastKey?: string,
    showChats?: EnabledFlag,
    showCalls?: EnabledFlag,
    showVoicemails?: EnabledFlag,
    showCallRecordings?: EnabledFlag,
    showMeetings?: EnabledFlag,
  ) =>
    getPage<RecordPage<ContactCommHistoryRecord>>(path`/users/me/contacts/${contactId}/commhistory`, {
      start_date: ifSet(startDate),
      end_date: ifSet(endDate),
      last_key: ifSet(lastKey),
      show_chats: ifSet(showChats),
      show_calls: ifSet(showCalls),
      show_voicemails: ifSet(showVoicemails),
      show_call_recordings: ifSet(showCallRecordings),
      show_meetings: ifSet(showMeetings),
    }),
  updateContactCommHistorySetting: (contactId: string, flags: ContactHistoryFlags) =>
    put(path`/users/me/contacts/${contactId}/settings`, flags),
  getMyContactSettings: () => get<ContactSettingsRecord>("/users/me/contacts/settings"),
  updateContactSettings: (settings: Partial<ContactSettingsRecord>) =>
    put<ContactSettingsRecord>("/users/me/contacts/settings/patch", settings),
  getContactsGoogleUrl: () => get("/contacts/googleurl"),
  getContactsMicrosoftUrl: () => get("/contacts/microsofturl"),
  uploadContactsCSV: (userId: string, file: Blob) =>
    post(path`/users/${userId}/contacts/bulk`, form({ file })),
  uploadContactAvatar: (userId: string, contactId: string, image: Blob) =>
    put<ContactRecord>(path`/users/${userId}/contacts/${contactId}/avatar`, form({ image })),
  /** The key goes back exactly as it came. */
  getOutsideContacts: (userId: string, lastKey?: string) =>
    getPage<OutsideContactsPage>(
      path`/users/${userId}/contacts/outside` + (lastKey ? `?last_key=${lastKey}` : ""),
    ),

  getChatAccessRulesByIds: (outsideUserIds: string[]) =>
    askAbout<ChatAccessRuleRecord>("/users/me/rules/ids", outsideUserIds),
  updateChatAccessRule: (choice: ChatAccessChoice) => put<{ status: string }>("/users/me/rules", choice),
  updateChatAccessRulePresence: (change: { id?: string; presence: "0" | "1" }) =>
    put<{ outside_user_id: string; presence: number }>("/users/me/rules/presence", change),
  updateChatAccessRuleChat: (change: Record<string, unknown>) =>
    put<{ outside_user_id: string; rule: string | number }>("/users/me/rules/chat", change),
  getChatAccessRules: (search: string, lastKey: string) =>
    getPage<RecordPage<ChatAccessRuleRecord>>("/users/me/rules", { search, last_key: lastKey }),
  getChatAccessRulesMembers: () => get<UserRecord[]>("/users/me/rules/members"),

  getMeetingToken: (userId: string, teamId: string, query: string) =>
    get(`${callRoute(userId, teamId)}/meetings/token${query}`),
  getMeetingStatus: (userId: string, teamId: string, query: string) =>
    get(`${callRoute(userId, teamId)}/meetings/status${query}`),
  getMeetingHistory: (userId: string, teamId: string, query: string) =>
    get(`${callRoute(userId, teamId)}/meetings${query}`),
  getMeetingAttendees: (userId: string, teamId: string, meetingId: string) =>
    get(callRoute(userId, teamId) + path`/meetings/${meetingId}/attendees`),
  deleteMeetingById: (userId: string, meetingId: string, recordingId: string) =>
    remove(path`/users/${userId}/meetings/${meetingId}/recordings/${recordingId}`),
};
