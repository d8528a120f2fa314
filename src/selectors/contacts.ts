import { createSelector } from "reselect";
import type { UserRecord } from "@/model/types/users";
import type { ChatAccessRuleRecord, ContactRecord, ContactSettingsRecord } from "@/model/types/vendor";
import { getCurrentUserId } from "@/selectors/common";
import type { StoreState } from "@/state/types/store";
import { compareText } from "@/utils/collation";
import { groupBy } from "@/utils/group_by";

const WITHOUT_ORGANIZATION = "NO ORGANIZATION";

export const getContacts = (state: StoreState) => state.entities.contacts.contactList;

/** People outside the organization, as the last search found them. */
export const getExternalContacts = (state: StoreState) => state.entities.contacts.outsideContacts;

export function getExternalContactUserArr(state: StoreState, id: string): UserRecord | undefined {
  return getExternalContacts(state).find((contact) => contact.id === id);
}

export function getContactSettings(state: StoreState): ContactSettingsRecord | undefined {
  return state.entities.contactSettings[getCurrentUserId(state)];
}

/** The rule for the conversation with an outside user. */
export function getChatAccessRule(state: StoreState, otherUserId: string): ChatAccessRuleRecord | undefined {
  return state.entities.chataccessrules[otherUserId];
}

function groupByOrganization(contacts: readonly ContactRecord[]): Map<string, ContactRecord[]> {
  const groups = groupBy(contacts, (contact) => contact.organization || WITHOUT_ORGANIZATION);
  const rest = groups.get(WITHOUT_ORGANIZATION);
  if (rest) {
    groups.delete(WITHOUT_ORGANIZATION);
    groups.set(WITHOUT_ORGANIZATION, rest);
  }
  return groups;
}

/** The contacts in the order that the user chose; by organization, if the user wants that. */
export const getContactListSortBy = createSelector(
  [getContacts, getContactSettings],
  (contacts, settings): ContactRecord[] | Map<string, ContactRecord[]> => {
    const field = !settings || settings.sort_by === "first_name" ? "first_name" : "last_name";
    const getName = (contact: ContactRecord) => (contact[field] ?? "").toLowerCase();
    const sorted = Object.values(contacts)
      .filter((contact) => contact.delete_at === 0)
      .sort((a, b) => compareText("en", getName(a), getName(b)));
    return Number(settings?.group_by_organization) === 1 ? groupByOrganization(sorted) : sorted;
  },
);
