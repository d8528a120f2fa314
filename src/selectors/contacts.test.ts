/*
 * Checks the grouped contact list against a seeded address book of five records, one of them
 * deleted and one without names. The selector returns a Map of groups, so the first test flattens
 * it to compare plain id order.
 */
import { expect, it } from "vitest";
import type { ContactRecord, ContactSettingsRecord } from "@/model/types/vendor";
import { keyById, seedState } from "@/state/seed_state";
import { getContactListSortBy } from "@/unused/selectors/users";

const contact = (id: string, first_name: string, last_name: string, organization = ""): ContactRecord => ({
  id,
  first_name,
  last_name,
  organization,
  delete_at: 0,
});

/**
 * Without an argument no settings are seeded, which covers the default order.
 */
const seedContacts = (settings?: Partial<ContactSettingsRecord>) =>
  seedState({
    users: { currentUserId: "me" },
    contacts: {
      contactList: keyById(
        contact("1", "Cy", "ab", "2024"),
        contact("2", "bea", "Dee"),
        contact("3", "Al", "Bb", "Zeta"),
        { ...contact("4", "Gone", "Aa"), delete_at: 7 },
        { id: "5", delete_at: 0 },
      ),
    },
    contactSettings: settings && {
      me: { user_id: "me", sort_by: "last_name", group_by_organization: 0, ...settings },
    },
  });

it("sorts the address book by the name that the user chose", () => {
  const ids = (settings?: Partial<ContactSettingsRecord>) =>
    [...getContactListSortBy(seedContacts(settings)).values()].flat().map(({ id }) => id);
  // "bea" stands between "Al" and "Cy", so case does not count; the nameless "5" comes first.
  expect(ids()).toEqual(["5", "3", "2", "1"]);
  expect(ids({ sort_by: "last_name" })).toEqual(["5", "1", "3", "2"]);
});

it("groups it by organization, with those of none at the end", () => {
  const groups = getContactListSortBy(seedContacts({ sort_by: "first_name", group_by_organization: 1 }));
  // A Map keeps "2024" after "Zeta", whereas a plain object would list such an integer-like key
  // first.
  expect([...groups.keys()]).toEqual(["Zeta", "2024", "NO ORGANIZATION"]);
});
