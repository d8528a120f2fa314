// Operations of the server's that no screen offers yet.

import { type AsyncOperation, bindClientFunc, callServer } from "@/actions/conventions";
import type { CallPage } from "@/client/routes/vendor";
import { Vadivi4 } from "@/client/vadivi4";
import type {
  AccountSettingRecord,
  CallHistoryRecord,
  CallLogState,
  CallRecordingRecord,
  ContactRecord,
  VoiceMailRecord,
} from "@/model/types/vendor";
import { ContactTypes } from "@/state/action_types/contacts";
import { UserTypes } from "@/state/action_types/users";
import type { ActionRecord } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { matchesCallFilter } from "@/unused/model/people";

/**
 * When the app's appId includes this value, a new missed call does not raise missed_inbound_count.
 */
const PHONE_APP_ID = 11;

/** An event of the server about one call or voice mail. */
interface Pushed<Data> {
  data: Data;
}

type Assignment = Pick<CallHistoryRecord, "id" | "assigned_contact_id">;

/**
 * Ties the place where a list is held to the action that replaces it, so that turnPage, changeList
 * and patchCall can serve call history and recordings alike.
 */
interface CallList<Entry> {
  /**
   * An array means that no log has been loaded. The callers test for it with Array.isArray before
   * they touch pages or records.
   */
  read: (state: StoreState) => CallLogState<Entry> | never[];
  received: (data: CallLogState<Entry>, teamId: string, userId: string) => ActionRecord;
}

const callHistory: CallList<CallHistoryRecord> = {
  read: ({ entities }) => entities.users.callHistory,
  received: (data, teamId, userId) => ({
    type: UserTypes.RECEIVED_USER_CALL_HISTORY,
    data,
    teamId,
    userId,
  }),
};

const callRecording: CallList<CallRecordingRecord> = {
  read: ({ entities }) => entities.users.callRecording,
  received: (data, teamId, userId) => ({
    type: UserTypes.RECEIVED_USER_CALL_RECORDING,
    data,
    teamId,
    userId,
  }),
};

/** Only the reuse flag 0, or a held list that is out of date, asks the server. */
async function turnPage<Entry>(
  held: CallLogState<Entry> | never[],
  page: number,
  reuse: number | undefined,
  ask: () => Promise<CallPage<Entry>>,
): Promise<CallLogState<Entry>> {
  // A missing log is replaced by an empty one. Without the reuse flag 0 it is returned as it is,
  // so a first load has to pass 0 to get any records.
  const log = Array.isArray(held) ? { page, page_list: {}, records: [], invalidate: 0 as const } : held;
  const isStale = log.invalidate === 1;
  if (reuse !== 0 && !isStale) {
    // Moves to the page without checking that it is held; entriesOf gives an empty list for a page
    // that has no block.
    return { ...log, page, invalidate: 0 };
  }

  const reply = await ask();
  const loaded = { page: reply.page, records: reply.records };
  // Page 0 starts the list afresh, and a log that is out of date loses its earlier pages, as they
  // may no longer fit the new one. Holding pages 0 and 1, a fresh request for page 2 gives 0, 1,
  // 2; a stale one gives 2 alone.
  const earlier = page !== 0 && !isStale ? log.records : [];
  // The records must come after the spread, because the reply's own records are a flat list and
  // would otherwise replace the list of blocks. The other fields of the reply, such as page_list,
  // take the place of the held ones.
  return { ...reply, records: [...earlier, loaded], invalidate: 0 };
}

export function getUserCallHistory(
  teamId: string,
  userId: string,
  query: string,
  page: number,
  reuse?: number,
) {
  // Shared by the two steps below: ask fills it while the request runs, and records reads it
  // afterwards. If the held page is reused, ask does not run and the contacts are sent as an empty
  // list.
  let contacts: ContactRecord[] = [];
  const ask = async () => {
    // Takes the contacts out of the reply so that they go to their own action and do not end up in
    // the call log.
    const { contacts: named, ...reply } = await Vadivi4.getUserCallHistory(userId, teamId, query);
    contacts = [...named];
    return reply;
  };
  return callServer({
    family: "USER_CALL_HISTORY",
    // These fields follow the spread so that they win over held values: turning a page stores the
    // current query and sets the count of missed calls back to 0, even when no request is made.
    call: async (_dispatch, getState) => ({
      ...(await turnPage(callHistory.read(getState()), page, reuse, ask)),
      queryString: query,
      missed_inbound_count: 0,
    }),
    records: (data) => [
      callHistory.received(data, teamId, userId),
      { type: ContactTypes.RECEIVED_SHARED_CONTACTS, data: contacts },
    ],
  });
}

export const getUserCallRecording = (
  teamId: string,
  userId: string,
  query: string,
  page: number,
  reuse?: number,
) =>
  callServer({
    family: "USER_CALL_RECORDING",
    // Has no contacts to pass on and no count to reset, so the result of turnPage is stored as it
    // is.
    call: (_dispatch, getState) =>
      turnPage(callRecording.read(getState()), page, reuse, () =>
        Vadivi4.getUserCallRecording(userId, teamId, query),
      ),
    records: (data) => [callRecording.received(data, teamId, userId)],
  });

/**
 * The wrapper swaps the first two arguments: callers give the team first, the client wants the
 * user first. Both are strings, so the compiler would not notice a mix-up.
 */
export const getUserDeviceName = bindClientFunc(
  (teamId: string, userId: string, device: string) => Vadivi4.getUserDeviceName(userId, teamId, device),
  { family: "USER_DEVICE_NAME", received: UserTypes.RECEIVED_USER_DEVICE_NAME },
);

export const getUserVoiceMail = bindClientFunc(
  (teamId: string, userId: string) => Vadivi4.getUserVoiceMail(userId, teamId),
  { family: "USER_VOICE_MAIL", received: UserTypes.RECEIVED_USER_VOICE_MAIL },
);

/**
 * The client's method is handed over without a wrapper, so nothing reorders its arguments as
 * getUserVoiceMail does.
 */
export const voiceMailStatusUpdate = bindClientFunc(Vadivi4.voiceMailStatusUpdate, {
  family: "USER_VOICE_MAIL_UPDATE_STATUS",
  received: UserTypes.RECEIVED_USER_VOICE_MAIL_UPDATE_STATUS,
});

export const deleteVoiceMailById = bindClientFunc(Vadivi4.deleteVoiceMailById, {
  family: "USER_VOICE_MAIL_DELETE",
  received: UserTypes.RECEIVED_USER_VOICE_MAIL_DELETE,
});

export const callRecordingLockedStatusUpdate = bindClientFunc(Vadivi4.callRecordingLockedStatusUpdate, {
  family: "USER_CALL_RECORDING_UPDATE_LOCKED_STATUS",
  received: UserTypes.RECEIVED_USER_CALL_RECORDING_UPDATE_STATUS,
});

export const deleteCallRecordingById = bindClientFunc(Vadivi4.deleteCallRecordingById, {
  family: "USER_CALL_RECORDING_DELETE",
  received: UserTypes.RECEIVED_USER_CALL_RECORDING_DELETE,
});

export const getUserQuickCall = bindClientFunc(Vadivi4.getUserQuickCall, {
  family: "USER_QUICKCALL",
  received: UserTypes.RECEIVED_USER_QUICKCALL,
});

export const getUserPresence = bindClientFunc(Vadivi4.getUserPresence, {
  family: "USER_PRESENCE",
  received: UserTypes.RECEIVED_USER_PRESENCE,
});

export const getUserAccountSetting = bindClientFunc(Vadivi4.getUserAccountSetting, {
  family: "ACCOUNT_SETTING",
  received: UserTypes.RECEIVED_ACCOUNT_SETTING,
});

export const createAccountSetting = bindClientFunc(Vadivi4.createAccountSetting, {
  family: "CREATE_ACCOUNT_SETTING",
  received: UserTypes.RECEIVED_CREATE_ACCOUNT_SETTING,
});

/**
 * Written with callServer because the action has to carry the userId next to the data.
 */
export const updateAccountSetting = (userId: string, settings: AccountSettingRecord) =>
  callServer({
    call: () => Vadivi4.updateAccountSetting(userId, settings),
    family: "ACCOUNT_SETTING_UPDATE",
    records: (data) => [{ type: UserTypes.RECEIVED_ACCOUNT_SETTING_UPDATE, data, userId }],
  });

/**
 * Reads the page on screen unless another is named. A page that is not held gives an empty list,
 * so callers need no check of their own.
 */
const entriesOf = <Entry>(log: CallLogState<Entry>, page = log.page): Entry[] =>
  log.records.find((block) => block.page === page)?.records ?? [];

function changePage<Entry>(
  log: CallLogState<Entry>,
  page: number,
  change: (entries: Entry[]) => Entry[],
): CallLogState<Entry> {
  // Copies the block that changes and keeps the others by reference, so the held state is not
  // altered. If no block has this page number, change is not called.
  const records = log.records.map((block) =>
    block.page === page ? { ...block, records: change(block.records) } : block,
  );
  return { ...log, records };
}

/** Stores a changed list. Without a loaded list, or when nothing changes, it resolves to an empty one. */
function changeList<Entry, Result>(
  list: CallList<Entry>,
  [teamId, userId]: [teamId: string, userId: string],
  change: (log: CallLogState<Entry>, state: StoreState) => CallLogState<Entry> | undefined,
  toResult: (log: CallLogState<Entry>) => Result,
): AsyncOperation<Result | never[]> {
  // The team and user go into the action but play no part in reading: the list changed is the one
  // in the state, whoever it was loaded for.
  return async (dispatch, getState) => {
    const held = list.read(getState());
    // A change answers undefined to say that the event does not concern this list; then nothing is
    // dispatched.
    const log = Array.isArray(held) ? undefined : change(held, getState());
    if (!log) {
      return { data: [] };
    }
    dispatch(list.received(log, teamId, userId));
    // Computed from the log just sent, not read back from the store.
    return { data: toResult(log) };
  };
}

/** Changes a call on the page on screen; other held pages stay as they are. */
const patchCall = <Entry extends { id: string }, Result>(
  list: CallList<Entry>,
  owner: [teamId: string, userId: string],
  id: string,
  patch: Partial<NoInfer<Entry>>,
  toResult: (log: CallLogState<Entry>) => Result,
) =>
  changeList(
    list,
    owner,
    (log) =>
      changePage(log, log.page, (entries) =>
        entries.map((entry) => (entry.id === id ? { ...entry, ...patch } : entry)),
      ),
    toResult,
  );

export const addNewCallHistoryRecordToStore = (
  teamId: string,
  userId: string,
  { data: { call_history: call } }: Pushed<{ call_history: CallHistoryRecord }>,
) =>
  changeList(
    callHistory,
    [teamId, userId],
    (log, { entities }) => {
      // The query kept for page 1 stands for the whole list. If there is none, matchesCallFilter
      // answers false and the call is left out.
      if (!matchesCallFilter(call, log.page_list[1])) {
        return undefined;
      }
      // Both conditions must hold for the call to count: a missed inbound one, in an app whose
      // appId does not include PHONE_APP_ID.
      const isMissed = call.direction === "missed inbound" && !entities.app.appId.includes(PHONE_APP_ID);
      // A log without a count starts at 0, so its first missed call gives 1, while an outbound
      // call leaves a count of 3 at 3.
      const missed_inbound_count = (log.missed_inbound_count ?? 0) + (isMissed ? 1 : 0);
      // The newcomer goes to the top of page 1 even while another page is on screen.
      const withCall = changePage(log, 1, (entries) => [call, ...entries]);
      // Marks the log as out of date, so the next turnPage asks the server whatever its reuse
      // flag.
      return { ...withCall, missed_inbound_count, invalidate: 1 };
    },
    (log) => log,
  );

export const setSingleUserCallRecording = (
  teamId: string,
  userId: string,
  { data }: Pushed<{ call_recording: CallRecordingRecord; call_recording_permission: CallRecordingRecord }>,
) =>
  changeList(
    callRecording,
    [teamId, userId],
    (log) => {
      const { call_recording: recording, call_recording_permission: permission } = data;
      if (!matchesCallFilter(recording, log.page_list[1])) {
        return undefined;
      }
      const { can_view, can_lock, can_delete } = permission;
      // The rights in the event belong to one device. They are copied when the recording is from
      // that device; otherwise it is added without them and without added_event.
      const isMine = recording.device_user_id === permission.device_user_id;
      const added = isMine ? { ...recording, can_view, can_lock, can_delete, added_event: 1 } : recording;
      // As with a new call, page 1 gets the entry and the log is marked out of date. The result
      // below is page 1 too, not the page on screen.
      return { ...changePage(log, 1, (entries) => [added, ...entries]), invalidate: 1 };
    },
    (log) => entriesOf(log, 1),
  );

/**
 * The patch holds assigned_contact_id even when the event leaves it undefined, so such an event
 * clears the contact held so far.
 */
export const updateUserCallHistoryContactAssignStateInStore = (
  teamId: string,
  userId: string,
  { data: { call_history: call } }: Pushed<{ call_history: Assignment }>,
) =>
  patchCall(
    callHistory,
    [teamId, userId],
    call.id,
    { assigned_contact_id: call.assigned_contact_id },
    entriesOf,
  );

/**
 * Same steps as for call history, on the list of recordings. entriesOf is called with the log
 * alone, so the result is the page on screen.
 */
export const updateUserCallRecordingContactAssignStateInStore = (
  teamId: string,
  userId: string,
  { data: { call_recording: recording } }: Pushed<{ call_recording: Assignment }>,
) =>
  patchCall(
    callRecording,
    [teamId, userId],
    recording.id,
    { assigned_contact_id: recording.assigned_contact_id },
    entriesOf,
  );

/**
 * Takes over the lock and its update time together; other fields of the held recording stay.
 */
export const updateUserCallRecordingStateInStore = (
  teamId: string,
  userId: string,
  {
    data: { call_recording: recording },
  }: Pushed<{ call_recording: Pick<CallRecordingRecord, "id" | "locked" | "update_at"> }>,
) =>
  patchCall(
    callRecording,
    [teamId, userId],
    recording.id,
    { locked: recording.locked, update_at: recording.update_at },
    entriesOf,
  );

/**
 * Marks the recording as viewed when playing stops as well as when it starts. Unlike the other
 * patches it resolves to the whole log, not to the entries of a page.
 */
export const updateUserCallRecordingViewedStateInStore = (
  teamId: string,
  userId: string,
  recordingId: string,
  playing: boolean,
) => patchCall(callRecording, [teamId, userId], recordingId, { viewed: true, playing }, (log) => log);

/**
 * Looks for the recording on the page on screen. The log is marked out of date even if the id is
 * not found there, so the next page turn loads from the server.
 */
export const deleteUserCallRecordingFromStore = (
  teamId: string,
  userId: string,
  { data: { call_recording: recording } }: Pushed<{ call_recording: { id: string } }>,
) =>
  changeList(
    callRecording,
    [teamId, userId],
    (log) => ({
      ...changePage(log, log.page, (entries) => entries.filter(({ id }) => id !== recording.id)),
      invalidate: 1,
    }),
    entriesOf,
  );

export function updateUserVoiceMailContactAssignStateInStore(
  _teamId: string,
  _userId: string,
  { data: { voicemail } }: Pushed<{ voicemail: Assignment }>,
): AsyncOperation<VoiceMailRecord[]> {
  // Voice mails are a plain list without pages or filter, so changeList does not apply. An unknown
  // id leaves the entries alone, but the list is still dispatched.
  return async (dispatch, getState) => {
    const { id, assigned_contact_id } = voicemail;
    const data = getState().entities.users.voiceMail.map((held) =>
      held.id === id ? { ...held, assigned_contact_id } : held,
    );
    // Uses the same action type as a load from the server, so it has to carry the full list and
    // not just the changed entry.
    dispatch({ type: UserTypes.RECEIVED_USER_VOICE_MAIL, data });
    return { data };
  };
}
