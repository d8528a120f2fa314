import { combineReducers } from "redux";
import type { ContactRecord, ContactsState } from "@/model/types/vendor";
import { ContactTypes } from "@/state/action_types/contacts";
import { UserTypes } from "@/state/action_types/users";
import { createReducer } from "@/state/reducers/create_reducer";
import { readList, withPage } from "@/state/reducers/record_pages";
import { keepEqual, withFields, withItems, withOnlyItems, withoutKey } from "@/state/reducers/records";

type ContactList = ContactsState["contactList"];

const NO_CONTACTS: ContactList = {};
const NO_DETAILS: ContactsState["contactDetails"] = {};
const NO_HISTORY: ContactsState["contactCommHistory"] = {};
const NO_USERS: ContactsState["outsideContacts"] = [];

const getId = ({ id }: { id: string }) => id;

const receiveContact = (state: ContactList, { data }: { data: ContactRecord }) =>
  withItems(state, [data], getId);

const contactList = createReducer(NO_CONTACTS, {
  [ContactTypes.RECEIVED_CONTACTS_LIST]: (state, { data }) => withPage(state, data, getId),
  [ContactTypes.RECEIVED_ADD_CONTACT]: receiveContact,
  [ContactTypes.RECEIVED_UPDATE_CONTACT]: receiveContact,
  [ContactTypes.RECEIVED_UPLOAD_CONTACT_AVATAR]: receiveContact,
  [ContactTypes.RECEIVED_DELETE_CONTACT]: (state, { id }) => (id ? withoutKey(state, id) : state),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_CONTACTS,
});

const contactDetails = createReducer(NO_DETAILS, {
  [ContactTypes.RECEIVED_CONTACT_DETAILS]: (state, { data }) => keepEqual(state, data),
  [ContactTypes.RECEIVED_CONTACT_COMM_HISTORY_SETTING]: (state, { data }) => withFields(state, { ...data }),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_DETAILS,
});

const contactCommHistory = createReducer(NO_HISTORY, {
  [ContactTypes.RECEIVED_CONTACT_COMM_HISTORY]: (state, { data }) => withPage(state, data, getId),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_HISTORY,
});

const contactShared = createReducer(NO_CONTACTS, {
  [ContactTypes.RECEIVED_SHARED_CONTACTS]: (state, { data }) => withOnlyItems(state, readList(data), getId),
  [UserTypes.LOGOUT_SUCCESS]: () => NO_CONTACTS,
});

const outsideContacts = createReducer(NO_USERS, {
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
