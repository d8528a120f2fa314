import { createReducer } from "@/state/reducers/create_reducer";
import type { ContactsState } from "@/state/types/vendor";

const initialState: ContactsState = {
  contactList: {},
  contactDetails: {},
  contactCommHistory: {},
  contactShared: {},
  outsideContacts: [],
};

export const contactsReducer = createReducer(initialState, {});
