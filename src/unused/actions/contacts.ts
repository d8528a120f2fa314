// Operations of the server's that no screen offers yet.

import { type AsyncOperation, bindClientFunc, callServer } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import type { ReportedError } from "@/model/types/errors";
import type { EnabledFlag } from "@/model/types/vendor";
import { ContactTypes } from "@/state/action_types/contacts";
import type { Operation } from "@/state/types/actions";

/**
 * Counted in calendar days back from today; getContactDetailsAndCommHistory takes it off the day
 * of the month.
 */
const DAYS_OF_HISTORY = 5;

export const getMyContacts = bindClientFunc(Vadivi4.getMyContacts, {
  family: "MY_CONTACTS",
  received: ContactTypes.RECEIVED_CONTACTS_LIST,
});

export const getMyContactsWithSortSearchKey = bindClientFunc(Vadivi4.getMyContactsWithSortSearchKey, {
  family: "MY_CONTACTS",
  received: ContactTypes.RECEIVED_CONTACTS_LIST,
});

/**
 * Shared by the exported and the silent loader, so that both work under one family and record
 * type. Without as const the two strings would widen to string here.
 */
const contactDetails = {
  family: "CONTACT_DETAILS",
  received: ContactTypes.RECEIVED_CONTACT_DETAILS,
} as const;

export const getContactDetails = bindClientFunc(Vadivi4.getContactDetails, contactDetails);
/**
 * For getContactDetailsAndCommHistory, which hands a failure back in its own result; differs from
 * getContactDetails only in isSilent.
 */
const loadDetails = bindClientFunc(Vadivi4.getContactDetails, { ...contactDetails, isSilent: true });

const commHistory = {
  family: "CONTACT_COMM_HISTORY",
  received: ContactTypes.RECEIVED_CONTACT_COMM_HISTORY,
} as const;

export const getContactCommHistory = bindClientFunc(Vadivi4.getContactCommHistory, commHistory);
const loadCommHistory = bindClientFunc(Vadivi4.getContactCommHistory, { ...commHistory, isSilent: true });

export const updateContactSettings = bindClientFunc(Vadivi4.updateContactSettings, {
  family: "UPDATE_CONTACT_SETTINGS",
  received: ContactTypes.RECEIVED_CONTACT_SETTINGS,
});

export const uploadContactAvatar = bindClientFunc(Vadivi4.uploadContactAvatar, {
  family: "UPLOAD_CONTACT_AVATAR",
  received: ContactTypes.RECEIVED_UPLOAD_CONTACT_AVATAR,
});

export const assignContactToVM = bindClientFunc(Vadivi4.assignContactToVM, {
  family: "ASSIGN_CONTACT_TO_VM",
  received: ContactTypes.RECEIVED_ASSIGN_CONTACT_TO_VM,
});

export const assignContactToCH = bindClientFunc(Vadivi4.assignContactToCH, {
  family: "ASSIGN_CONTACT_TO_CH",
  received: ContactTypes.RECEIVED_ASSIGN_CONTACT_TO_CH,
});

export const assignContactToCR = bindClientFunc(Vadivi4.assignContactToCR, {
  family: "ASSIGN_CONTACT_TO_CR",
  received: ContactTypes.RECEIVED_ASSIGN_CONTACT_TO_CR,
});

export const addContact = bindClientFunc(Vadivi4.addContact, {
  family: "ADD_CONTACT",
  received: ContactTypes.RECEIVED_ADD_CONTACT,
});

export const updateContact = bindClientFunc(Vadivi4.updateContact, {
  family: "UPDATE_CONTACT",
  received: ContactTypes.RECEIVED_UPDATE_CONTACT,
});

export const uploadContactsCSV = bindClientFunc(Vadivi4.uploadContactsCSV, {
  family: "UPLOAD_CONTACT_CSV",
  received: ContactTypes.RECEIVED_UPLOAD_CONTACT_CSV,
});

export const getContactsGoogleUrl = bindClientFunc(Vadivi4.getContactsGoogleUrl, {
  family: "CONTACTS_GOOGLEURL",
  isSilent: true,
});

export const getContactsMicrosoftUrl = bindClientFunc(Vadivi4.getContactsMicrosoftUrl, {
  family: "CONTACTS_MICROSOFTURL",
  isSilent: true,
});

/** Confirms with the id, whatever the server's reply says. */
export function deleteContact(id: string): Operation<Promise<{ id: string } | { error: ReportedError }>> {
  return async (dispatch) => {
    const { error } = await dispatch(
      callServer({
        call: () => Vadivi4.deleteContact(id),
        family: "DELETE_CONTACT",
        // The id comes from the argument and not from the reply, so the record names the contact
        // even when the reply carries no id.
        records: () => [{ type: ContactTypes.RECEIVED_DELETE_CONTACT, id }],
      }),
    );
    return error ? { error } : { id };
  };
}

/** Chats, calls, voice mails, call recordings and meetings. */
type HistoryFlags = [EnabledFlag?, EnabledFlag?, EnabledFlag?, EnabledFlag?, EnabledFlag?];

/**
 * The user id plays no part in the request and only fills the first place. The empty string is the
 * fourth argument of the client call and keeps the flags in places five to nine.
 */
export function reloadCommHistory(
  _userId: string,
  contactId: string,
  startDate: string,
  endDate: string,
  ...flags: HistoryFlags
) {
  return loadCommHistory(contactId, startDate, endDate, "", ...flags);
}

/** Saves what the history is to show, then loads it so. */
export function updateContactCommHistorySetting(
  userId: string,
  contactId: string,
  startDate: string,
  endDate: string,
  ...flags: HistoryFlags
): AsyncOperation<unknown> {
  // The flags are told apart by position alone, so this order has to match HistoryFlags and the
  // arguments of the history call. With two flags passed, show_chats and show_calls are set and
  // the other three are undefined.
  const [show_chats, show_calls, show_voicemails, show_call_recordings, show_meetings] = flags;
  const data = { show_chats, show_calls, show_voicemails, show_call_recordings, show_meetings };
  return async (dispatch) => {
    const saved = await dispatch(
      callServer({
        call: () => Vadivi4.updateContactCommHistorySetting(contactId, data),
        family: "CONTACT_COMM_HISTORY_SETTING",
        records: () => [{ type: ContactTypes.RECEIVED_CONTACT_COMM_HISTORY_SETTING, data }],
      }),
    );
    // A failed save ends here with its error, and the history is not asked for. Otherwise the
    // result is that of the reload, not of the save.
    return saved.error ? saved : dispatch(reloadCommHistory(userId, contactId, startDate, endDate, ...flags));
  };
}

/** As the server reads dates: 06/30/2030. */
const formatDate = (date: Date): string =>
  date.toLocaleDateString("en-US", { month: "2-digit", day: "2-digit", year: "numeric" });

export function getContactDetailsAndCommHistory(contactId: string): AsyncOperation<unknown> {
  return async (dispatch) => {
    const details = await dispatch(loadDetails(contactId));
    // The flags for the second request come from the details, so the two cannot run side by side,
    // and a failure of the first is the final result.
    if (details.error) {
      return details;
    }
    const { show_chats, show_calls, show_voicemails, show_call_recordings, show_meetings } = details.data;
    const today = new Date();
    // A day of the month below 1 rolls back into the month before: on 3 March 2030 the day is 3 -
    // 5 = -2, which Date reads as 26 February, so the range sent is 02/26/2030 to 03/03/2030.
    const start = new Date(today.getFullYear(), today.getMonth(), today.getDate() - DAYS_OF_HISTORY);
    const flags: HistoryFlags = [
      show_chats,
      show_calls,
      show_voicemails,
      show_call_recordings,
      show_meetings,
    ];
    return dispatch(loadCommHistory(contactId, formatDate(start), formatDate(today), "", ...flags));
  };
}

/**
 * A plain action that asks nothing of the server. The list becomes one string in its given order:
 * ["a", "b"] turns into "a|b", an empty list into "". The joined value has to follow the spread,
 * or the array would overwrite it. The caller's object is left as it was.
 */
export function setContactSettings(settings: {
  phone_number_priority: string[];
  [setting: string]: unknown;
}) {
  return {
    type: "SET_CONTACT_SETTINGS",
    settings: { ...settings, phone_number_priority: settings.phone_number_priority.join("|") },
  };
}
