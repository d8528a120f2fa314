import { bindClientFunc, callServer } from "@/actions/conventions";
import { Vadivi4 } from "@/client/vadivi4";
import { ContactTypes } from "@/state/action_types/contacts";

export const getMyContactsWithSort = bindClientFunc(Vadivi4.getMyContactsWithSort, {
  family: "MY_CONTACTS",
  received: ContactTypes.RECEIVED_CONTACTS_LIST,
});

export const getMyContactSettings = bindClientFunc(Vadivi4.getMyContactSettings, {
  family: "MY_CONTACT_SETTINGS",
  received: ContactTypes.RECEIVED_CONTACT_SETTINGS,
});

/** The first page, asked for without a key, replaces what is stored; the others follow it. */
export const getOutsideContacts = (userId: string, lastKey?: string) =>
  callServer({
    call: () => Vadivi4.getOutsideContacts(userId, lastKey),
    family: "EXTERNAL_CONTACTS",
    records: (page) => [
      { type: ContactTypes.RECEIVED_EXTERNAL_CONTACTS_LIST, data: { ...page, new_data: !lastKey } },
    ],
  });
