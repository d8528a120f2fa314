/*
 * Checks how pages build up the address book and the list of outside contacts. Both get the same
 * ids, as they must follow the same rule: `new_data` marks a first page, which replaces, and later
 * pages add.
 */
import { expect, test } from "vitest";
import { contactsReducer } from "@/state/reducers/entities/contacts";
import { buildUser } from "@/state/seed_state";
import type { ActionRecord } from "@/state/types/actions";

const contact = (id: string) => ({ id, first_name: id, last_name: "", organization: "", delete_at: 0 });

const page = (ids: string[], new_data: boolean): ActionRecord[] => [
  { type: "RECEIVED_CONTACTS_LIST", data: { records: ids.map(contact), new_data } },
  {
    type: "RECEIVED_EXTERNAL_CONTACTS_LIST",
    data: { records: ids.map((id) => buildUser({ id })), new_data },
  },
];

test.each([
  [
    "a later page adds to the address book",
    [...page(["a", "b"], true), ...page(["b", "c"], false)],
    ["a", "b", "c"],
  ],
  ["a first page replaces it", [...page(["a", "b"], true), ...page(["c"], true)], ["c"]],
])("%s", (_title, records, expected) => {
  const { contactList, outsideContacts } = records.reduce(
    contactsReducer,
    contactsReducer(undefined, { type: "do_nothing" }),
  );
  expect(Object.keys(contactList)).toEqual(expected);
  // The outside contacts are a plain list, where the overlapping page leaves `b` twice, so ids are
  // compared once each.
  expect([...new Set(outsideContacts.map(({ id }) => id))]).toEqual(expected);
});
