/*
 * Keeps the address book, the details of one contact, the history with contacts and the contacts
 * that are shared or outside. Most lists are filed by id, so that a contact received twice has one
 * entry; `outsideContacts` is a plain array and keeps repeats.
 */
import { combineReducers } from "redux";
import type { ContactRecord, ContactsState } from "@/model/types/vendor";
import { ContactTypes } from "@/state/action_types/contacts";
import { createLastingReducer, createReducer, NOTHING } from "@/state/reducers/create_reducer";
import { readList, withPage } from "@/state/reducers/record_pages";
import { keepEqual, withFields, withItems, withOnlyItems, withoutKey } from "@/state/reducers/records";

type ContactList = ContactsState["contactList"];

const getId = ({ id }: { id: string }) => id;

const receiveContact = (state: ContactList, { data }: { data: ContactRecord }) =>
  withItems(state, [data], getId);

const contactList = createReducer<ContactList>(NOTHING, {
  [ContactTypes.RECEIVED_CONTACTS_LIST]: (state, { data }) => withPage(state, data, getId),
  [ContactTypes.RECEIVED_ADD_CONTACT]: receiveContact,
  [ContactTypes.RECEIVED_UPDATE_CONTACT]: receiveContact,
  [ContactTypes.RECEIVED_UPLOAD_CONTACT_AVATAR]: receiveContact,
  // The id stands on the action itself and may be missing, in which case nothing is removed.
  [ContactTypes.RECEIVED_DELETE_CONTACT]: (state, { id }) => (id ? withoutKey(state, id) : state),
});

const contactDetails = createReducer<ContactsState["contactDetails"]>(NOTHING, {
  [ContactTypes.RECEIVED_CONTACT_DETAILS]: (state, { data }) => keepEqual(state, data),
  // The setting is merged into the details held at that moment, so it has to come after them: new
  // details replace everything.
  [ContactTypes.RECEIVED_CONTACT_COMM_HISTORY_SETTING]: (state, { data }) => withFields(state, { ...data }),
});

const contactCommHistory = createReducer<ContactsState["contactCommHistory"]>(NOTHING, {
  [ContactTypes.RECEIVED_CONTACT_COMM_HISTORY]: (state, { data }) => withPage(state, data, getId),
});

const contactShared = createReducer<ContactList>(NOTHING, {
  // Shared contacts come as a complete list, so those that are no longer in it go.
  [ContactTypes.RECEIVED_SHARED_CONTACTS]: (state, { data }) => withOnlyItems(state, readList(data), getId),
});

const outsideContacts = createLastingReducer<ContactsState["outsideContacts"]>([], {
  // Later pages are appended unchecked: `a`, `b` followed by `b`, `c` gives four entries. Whoever
  // reads the list has to expect the same id twice.
  [ContactTypes.RECEIVED_EXTERNAL_CONTACTS_LIST]: (state, { data: { records, new_data } }) =>
    new_data ? keepEqual(state, records) : [...state, ...records],
});

export const contactsReducer = combineReducers({
  contactList,
  contactDetails,
  contactCommHistory,
  contactShared,
  outsideContacts,
});
